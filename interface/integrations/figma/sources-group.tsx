import { msg } from "@shared/i18n/msg";
import type { FigmaSavedSource } from "@shared/integrations/figma";
import type { RefCallback } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { IconButton } from "../../kit/icon-button";
import { LinkField } from "../../kit/link-field/link-field";
import { type LinkAddResult, useLinkField } from "../../kit/link-field/use-link-field";
import { SettingsSetGroup, SettingsSetHeading } from "../../kit/settings-rows";
import { SettingsSkeletonRow } from "../../kit/settings-skeletons";
import { IntegrationCaption, IntegrationRow } from "../kit/rows";
import { IntegrationContent } from "../kit/section";
import { useRemovalQuestion } from "../kit/use-removal-question";
import { FigmaIcon } from "./mark";
import { isFigmaSourceFieldError, useFigmaSourceActions, validateFigmaSourceInput } from "./sources";
import "./sources-group.css";

interface SourceList {
  sources: readonly FigmaSavedSource[];
  limit: number;
  isLoading: boolean;
  loadError: string | null;
}

interface FigmaSourcesGroupProps {
  /** Null for the user's own sources. */
  teamId: string | null;
  list: SourceList;
  canManage: boolean;
  /** True if the account has to be connected again first. */
  isPaused: boolean;
}

export function FigmaSourcesGroup({ teamId, list, canManage, isPaused }: FigmaSourcesGroupProps) {
  const { t } = useTranslation();
  const { sources, limit } = list;
  const actions = useFigmaSourceActions(teamId);
  const removal = useRemovalQuestion<FigmaSavedSource>({
    run: actions.remove,
    failureMessage: "Could not remove Figma source",
    copy: ({ name }) => ({
      title: t("Remove Figma team?"),
      message: t("You can no longer pick files from {{name}}. Links already on tasks and projects stay.", { name }),
      confirmLabel: t("Remove"),
    }),
  });
  const canAdd = canManage && !isPaused;
  const skeleton = (
    <SettingsSetGroup>
      <SettingsSkeletonRow titleWidth="35%" metaWidth="20%" actionWidth={28} />
    </SettingsSetGroup>
  );
  return (
    <section aria-label={t("Figma teams")}>
      <SettingsSetHeading>{t("Figma teams")}</SettingsSetHeading>
      <IntegrationContent status={list} loadingLabel={msg("Loading Figma teams")} skeleton={skeleton}>
        {(sources.length > 0 || canAdd) && (
          <SettingsSetGroup>
            {sources.map((source) => (
              <SourceRow key={source.id} source={source} onRemove={canManage ? removal.ask : undefined} />
            ))}
            {canAdd && <FigmaSourceAddForm ref={removal.addRef} list={list} onAdd={actions.add} />}
          </SettingsSetGroup>
        )}
        <IntegrationCaption>
          {sources.length === 0
            ? t("No Figma teams saved yet.")
            : t("{{used}} of {{limit}} saved", { used: sources.length, limit })}
        </IntegrationCaption>
        {canManage && isPaused && (
          <IntegrationCaption>{t("Reconnect Figma to add or browse Figma teams.")}</IntegrationCaption>
        )}
      </IntegrationContent>
      {removal.dialog}
    </section>
  );
}

function SourceRow({ source, onRemove }: { source: FigmaSavedSource; onRemove?: (source: FigmaSavedSource) => void }) {
  const { t } = useTranslation();
  const { name, kind } = source;
  return (
    <IntegrationRow
      icon={<FigmaIcon size={14} />}
      title={name}
      meta={kind === "team" ? t("Figma team") : t("Figma project")}
      end={
        onRemove && (
          <IconButton
            icon="trash"
            label={t("Remove: {{name}}", { name })}
            title={t("Remove")}
            onClick={() => onRemove(source)}
          />
        )
      }
    />
  );
}

interface FigmaSourceAddFormProps {
  ref: RefCallback<HTMLElement>;
  list: SourceList;
  onAdd: (url: string) => Promise<LinkAddResult>;
}

function FigmaSourceAddForm({ ref, list, onAdd }: FigmaSourceAddFormProps) {
  const { t } = useTranslation();
  const field = useLinkField({
    check: (value) => validateFigmaSourceInput(value, list.sources, list.limit),
    add: onAdd,
    isFieldError: isFigmaSourceFieldError,
    onAdded: (): void => field.reset(),
  });
  return (
    <form
      className="set-row figma-source-form"
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        field.submit();
      }}
    >
      <FormAlert variant="error" message={field.banner} />
      <LinkField
        ref={ref}
        label={t("Figma team or project link")}
        field={field}
        placeholder="https://www.figma.com/files/…/team/…"
        title={t("In Figma, open a team or project and copy the link from the address bar.")}
      />
      <Button type="submit" loading={field.busy} disabled={!field.canSubmit}>
        {t("Add")}
      </Button>
    </form>
  );
}
