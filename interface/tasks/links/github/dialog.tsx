/*
 * Shows a dialog that links a GitHub issue or pull request to a task, by a pasted address or from
 * a list. Both ways go through one link function and the shared link field, which tracks progress
 * and failure. The team's account status decides whether the form or a notice is shown, and a
 * refusal by the service can replace the form with the notice later on. The notice closes the
 * dialog and leads to the team's settings.
 */
import { parseGithubItemUrl } from "@shared/integrations/github";
import { teamDetailHref } from "@shared/links/routes";
import type { CreateGithubLinkRequest, GithubLink } from "@shared/productivity/task-links";
import { useNavigate } from "react-router";
import { t, useTranslation } from "../../../base/i18n";
import { formatGithubRef, githubKindNoun } from "../../../integrations/github/display";
import { GithubIcon } from "../../../integrations/github/mark";
import { githubStatus, useGithubStatus } from "../../../integrations/github/status";
import { Button } from "../../../kit/button";
import { ModalShell, type ModalShellProps } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import type { LinkCheck } from "../../../kit/link-field/link-check";
import { LinkField } from "../../../kit/link-field/link-field";
import { type LinkAddResult, useLinkField } from "../../../kit/link-field/use-link-field";
import { EmptyState } from "../../../kit/states/empty-state";
import { GithubItemPicker } from "./picker";

const NOT_CONNECTED = "GITHUB_NOT_CONNECTED";

/** These errors mean that the team's account has changed since it was loaded. */
const OUTDATED_ACCOUNT_CODES = [NOT_CONNECTED, "GITHUB_INSTALLATION_NOT_FOUND", "GITHUB_INSTALLATION_SUSPENDED"];

interface GithubLinkModalProps extends Pick<ModalShellProps, "open" | "onClose" | "onExited"> {
  teamId: string;
  linkedLinks: readonly GithubLink[];
  onLink: (request: CreateGithubLinkRequest) => Promise<LinkAddResult>;
}

export function GithubLinkModal({ teamId, linkedLinks, onLink, ...dialog }: GithubLinkModalProps) {
  const { t } = useTranslation();
  const { status, isLoading } = useGithubStatus(teamId);

  // Codes that show the account has changed mark the stored status as outdated before the field
  // gets the result, so the settings page asks for it again instead of showing the old connection.
  // Other failures leave the status alone.
  async function link(request: CreateGithubLinkRequest): Promise<LinkAddResult> {
    const result = await onLink(request);
    if (!result.ok && OUTDATED_ACCOUNT_CODES.includes(result.code)) {
      githubStatus.outdate(teamId);
    }
    return result;
  }

  const field = useLinkField({
    check: checkAsTyped,
    // Sends the trimmed text as it was typed. Parsing on this side serves the hint alone.
    add: (url) => link({ url }),
    // Other codes are treated as errors of the pasted link. This one swaps out the whole form, so
    // a message at the field would vanish along with it.
    isFieldError: (code) => code !== NOT_CONNECTED,
    onAdded: dialog.onClose,
  });
  // Kept apart from the status, which may still say connected from before the attempt.
  const refused = field.failure?.code === NOT_CONNECTED;
  const connected = status.connected && !refused;
  // Both this and connected can be false while the status loads. The field and the picker are then
  // already visible, but the footer is missing and submitting does nothing. A refusal shows the
  // notice whatever the status says.
  const notConnected = refused || (!isLoading && !connected);
  // The banner is left out after a refusal, since the notice already tells the same. onSubmit
  // checks connected itself, because a form can be submitted from the keyboard without the
  // footer's button. The links that exist are passed to the picker as a set of formatted refs, in
  // the same format as the hint below the field.
  return (
    <ModalShell
      {...dialog}
      wide
      title={t("Link GitHub issue or pull request")}
      banner={!refused && field.banner && <FormAlert variant="error" message={field.banner} />}
      onSubmit={() => connected && field.submit()}
      footer={
        connected && (
          <>
            <Button onClick={dialog.onClose}>{t("Cancel")}</Button>
            <Button type="submit" variant="primary" disabled={!field.canSubmit} loading={field.busy}>
              {t("Link")}
            </Button>
          </>
        )
      }
    >
      {notConnected ? (
        <GithubNotConnected teamId={teamId} onLeave={dialog.onClose} />
      ) : (
        <>
          <LinkField label={t("Paste a link")} placeholder="https://github.com/owner/repo/pull/123" field={field} />
          <GithubItemPicker
            teamId={teamId}
            linkedRefs={new Set(linkedLinks.map(formatGithubRef))}
            disabled={field.busy}
            onSelect={({ repoFullName, number, kind }) => field.pick(() => link({ repoFullName, number, kind }))}
          />
        </>
      )}
    </ModalShell>
  );
}

/**
 * The footer is empty while this is shown, so its button takes the focus and offers the way
 * forward.
 */
function GithubNotConnected({ teamId, onLeave }: { teamId: string; onLeave: () => void }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const openSettings = () => {
    // Closes the dialog before the page changes, so it does not linger over the settings. The
    // navigation may return a promise, which is deliberately not awaited.
    onLeave();
    void navigate(teamDetailHref(teamId, { settings: "integrations", integration: "github" }));
  };
  return (
    <EmptyState
      className="github-not-connected"
      icon={<GithubIcon />}
      title={t("GitHub is not connected")}
      hint={t(
        "A team admin connects GitHub in team settings. Once connected, anyone can link issues and pull requests to tasks.",
      )}
      action={
        <Button autoFocus onClick={openSettings}>
          {t("Open team settings")}
        </Button>
      }
    />
  );
}

/** Only gives hints. The service decides whether the link is valid. */
function checkAsTyped(value: string): LinkCheck {
  // Input of nothing but spaces counts as empty and cannot be submitted. Other text can be, even
  // when it is not recognised: "abc" gets the status ok, with a hint that asks for the full link.
  const url = value.trim();
  return url === ""
    ? { status: "empty", url: null, message: null, canSubmit: false }
    : { status: "ok", url, message: describeUrlHint(url), canSubmit: true };
}

function describeUrlHint(url: string): string {
  // A recognised address gets a hint that names its kind and ref, so the user can check the target
  // before linking. The t used here is the imported function, because a hook cannot be called
  // outside a component.
  const item = parseGithubItemUrl(url);
  return item
    ? `Links ${githubKindNoun(item.kind)} ${formatGithubRef(item)}`
    : t("Paste the full link to an issue or pull request on github.com.");
}
