import { DISCORD_MESSAGE_MAX } from "@shared/company/automations/actions";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { msg } from "@shared/i18n/msg";
import type { DiscordDestination } from "@shared/integrations/chat-destinations";
import { t } from "../../base/i18n";
import { discordDestinationLabel } from "../../integrations/chat/discord-destinations";
import { useAnnouncement } from "../../kit/announcer";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { useGuardedNavigate } from "../../kit/dialog/unsaved-changes";
import { FormAlert } from "../../kit/fields/form-alert";
import type { PickOption } from "../../kit/menus/pick-menu";
import type { ActionConfigs } from "../model/kinds";
import { isUsableDestination } from "../model/options";
import { ChoiceRow, template, toggle } from "./editors";
import { type Editor, type FormRow, field, KEEP_EMPTY } from "./form";

function toPickOption(destination: DiscordDestination): PickOption {
  const option = { value: destination.id, label: discordDestinationLabel(destination) };
  if (isUsableDestination(destination)) {
    return option;
  }
  const [state, hint] =
    destination.health === "invalid"
      ? [t("not working"), t("Webhook rejected. Replace it in team settings")]
      : [t("paused"), t("Paused. Resume it in team settings")];
  return { ...option, label: `${option.label} (${state})`, hint, disabled: true };
}

function NoDestinations({ href }: { href: string }) {
  const navigate = useGuardedNavigate();
  return (
    <div className="step-settings__notice">
      <p className="muted">
        {t("No Discord channel is connected yet. Connect one in team settings, then pick it here.")}
      </p>
      <Button size="sm" onClick={() => navigate(href)}>
        {t("Open Integrations")}
      </Button>
    </div>
  );
}

const destination: Editor<string> = ({ options: { discord, discordSettingsHref, names }, ...row }) => {
  if (discord?.length === 0) {
    return <NoDestinations href={discordSettingsHref} />;
  }
  const chosen = discord?.find(({ id }) => id === row.value);
  return (
    <>
      <ChoiceRow
        {...row}
        unset={msg("Pick a Discord channel")}
        list={discord?.map(toPickOption) ?? []}
        nameOf={(id) => (chosen ? discordDestinationLabel(chosen) : names.discord(id))}
      />
      {discord && row.value && !chosen && (
        <FormAlert variant="warning" message={t(getUserErrorMessage("DISCORD_DESTINATION_NOT_FOUND"))} />
      )}
    </>
  );
};

function LengthCounter({ length }: { length: number }) {
  const label = `${length} / ${DISCORD_MESSAGE_MAX}`;
  useAnnouncement(label);
  return (
    <small className={classNames("step-settings__counter num", length > DISCORD_MESSAGE_MAX && "is-over")}>
      {label}
    </small>
  );
}

export const DISCORD_POST_FIELDS: readonly FormRow<ActionConfigs["discord.post"]>[] = [
  field("destinationId", msg("Channel"), destination, KEEP_EMPTY),
  field(
    "message",
    msg("Message"),
    template(msg("Discord message"), { multiline: true, allowMentions: false }),
    KEEP_EMPTY,
  ),
  ({ config: { message } }) => <LengthCounter length={message.length} />,
  field("useEmbed", msg("Embed"), toggle),
  () => <small>{t("Embed shows the message as a card with this automation’s name. People are never pinged.")}</small>,
];
