import { upsertById } from "@shared/common/upsert";
import type { FigmaSavedSource } from "@shared/integrations/figma";
import { type ParsedFigmaSource, parseFigmaSourceUrl } from "@shared/integrations/figma-urls";
import { t } from "../../base/i18n";
import { toFailure } from "../../data/failure-result";
import { makeOnce } from "../../data/lost-answers";
import { watchAccount } from "../../data/write-queue";
import { checkLinkInput, type LinkCheck } from "../../kit/link-field/link-check";
import type { LinkAddResult } from "../../kit/link-field/use-link-field";
import { useToast } from "../../kit/toasts/toast-provider";
import { isAmong, messageOf } from "./links";
import { publishSources, reloadFigmaAccountsAfter } from "./status";

export const isFigmaSourceFieldError = isAmong(
  "VALIDATION_ERROR",
  "FIGMA_SOURCE_URL_INVALID",
  "FIGMA_SOURCE_DUPLICATE",
  "FIGMA_SOURCE_NOT_ACCESSIBLE",
);

const sameSource = (source: FigmaSavedSource, { kind, id }: ParsedFigmaSource): boolean =>
  source.kind === kind && (source.kind === "team" ? source.figmaTeamId : source.figmaProjectId) === id;

/** Adds a missing "https://" to the address. The service finds the team or project in it. */
export const validateFigmaSourceInput = (
  value: string,
  existing: readonly FigmaSavedSource[],
  limit: number,
): LinkCheck =>
  checkLinkInput(value, {
    atLimit: existing.length >= limit,
    parse(url) {
      const parsed = parseFigmaSourceUrl(url);
      return parsed && { ...parsed, url };
    },
    isDuplicate: (parsed) => existing.some((source) => sameSource(source, parsed)),
    messages: {
      limit: messageOf("FIGMA_SOURCE_LIMIT_REACHED"),
      invalid: messageOf("FIGMA_SOURCE_URL_INVALID"),
      duplicate: messageOf("FIGMA_SOURCE_DUPLICATE"),
      ok: ({ kind }) => (kind === "team" ? t("Adds a Figma team") : t("Adds a Figma project")),
    },
  });

/** Without a team, these are the user's own sources. */
export function useFigmaSourceActions(teamId: string | null) {
  const { toast } = useToast();
  return {
    /** Never rejects. */
    async add(url: string): Promise<LinkAddResult> {
      const isSameAccount = watchAccount();
      try {
        const source = await makeOnce({
          key: JSON.stringify(["figma source", teamId, url]),
          known: [],
          send: () => (teamId ? window.figma.teamAddSource(teamId, { url }) : window.figma.addSource({ url })),
          async findMade() {
            const wanted = parseFigmaSourceUrl(url);
            const { sources } = await (teamId ? window.figma.teamListSources(teamId) : window.figma.listSources());
            return sources.find((made) => wanted && sameSource(made, wanted));
          },
        });
        if (isSameAccount()) {
          publishSources(teamId, (sources) => upsertById(sources, source));
          toast.success(t("Figma team saved"));
        }
        return { ok: true };
      } catch (failure) {
        // Errors are shown as a toast if the field is gone. After a change of account there is none.
        if (!isSameAccount()) {
          return { ok: true };
        }
        const refusal = toFailure(failure, "Could not save Figma source");
        reloadFigmaAccountsAfter(refusal.code, teamId);
        return refusal;
      }
    },

    /** Rejects on errors. */
    async remove({ id }: FigmaSavedSource): Promise<void> {
      const isSameAccount = watchAccount();
      await (teamId ? window.figma.teamRemoveSource(teamId, id) : window.figma.removeSource(id));
      if (isSameAccount()) {
        toast.success(t("Figma team removed"));
      }
      publishSources(teamId, (sources) => sources.filter((source) => source.id !== id));
    },
  };
}
