import { english } from "@shared/i18n/msg";
import type { Team, TeamPrivacy } from "@shared/teams/teams";
import { useRef, useState } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../../base/i18n";
import { useFocusOnMount } from "../../../base/use-focus-on-mount";
import { Button } from "../../../kit/button";
import { ModalShell, useModalShellRequestClose } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import { FormField } from "../../../kit/fields/form-field";
import { RadioGroup } from "../../../kit/fields/radio-group";
import { type Form, useForm } from "../../../kit/fields/use-form";
import { useTeams } from "../context";
import { JOIN_OPTIONS } from "../labels";
import { teamCreatedHref } from "../links";
import { TeamFormSubgroupMembersStep } from "./members-step";
import { type CreateParent, useTeamsCreateModalParent } from "./parent";
import "./dialog.css";

interface TeamValues {
  name: string;
  description: string;
  privacy: TeamPrivacy;
  memberUserIds: readonly string[];
}

const EMPTY: TeamValues = { name: "", description: "", privacy: "private", memberUserIds: [] };

interface TeamsCreateModalProps {
  open: boolean;
  parentTeamId: string | null;
  onClose: () => void;
  onExited?: () => void;
}

/** Creates a team. A nested team is private and has a second step, for its members. */
export function TeamsCreateModal({ parentTeamId, ...frame }: TeamsCreateModalProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { createTeam } = useTeams();
  const parent = useTeamsCreateModalParent(parentTeamId);
  const [step, setStep] = useState<"details" | "members">("details");

  const form = useForm({
    open: frame.open,
    initial: EMPTY,
    check: ({ name }) => ({ name: !name.trim() && t("Team name is required.") }),
    async submit({ name, description, privacy, memberUserIds }): Promise<{ team: Team; hasMembers: boolean }> {
      const hasMembers = memberUserIds.length > 0;
      const team = await createTeam({
        name: name.trim(),
        privacy,
        parentTeamId,
        ...(description.trim() && { description: description.trim() }),
        ...(hasMembers && { initialMemberIds: [...memberUserIds] }),
      });
      return { team, hasMembers };
    },
    failureMessage: "Failed to create team",
    written: ["name", "description"],
    onDone({ team, hasMembers }) {
      frame.onClose();
      void navigate(teamCreatedHref(team.id, hasMembers));
    },
  });
  if (step === "members" && (form.errors.name || form.errors.description)) {
    setStep("details");
  }

  const hasNextStep = parentTeamId !== null && step === "details";
  function goOn() {
    if (!hasNextStep) {
      void form.submit();
    } else if (form.validate(["name"])) {
      // Remove the service's errors of the last attempt. They would lead back to the first step.
      form.set(({ name, description }) => ({ name, description }));
      setStep("members");
    }
  }

  const title = parentTeamId ? `Create ${parent.childLabel}` : t("Create team");
  const banner = parent.isDepthBlocked
    ? t("Teams can only be nested up to three levels. Create the next level from the parent team instead.")
    : (form.error ?? form.errors.privacy);
  return (
    <ModalShell
      {...frame}
      title={title}
      isDirty={form.isDirty}
      onSubmit={goOn}
      banner={banner && <FormAlert variant="error" message={banner} />}
      footer={
        <>
          {step === "members" ? (
            <Button disabled={form.isSaving} onClick={() => setStep("details")}>
              {t("Back")}
            </Button>
          ) : (
            <CancelButton disabled={form.isSaving} />
          )}
          <Button
            type="submit"
            variant="primary"
            disabled={parent.isDepthBlocked || (step === "members" && parent.isLoadingMembers)}
            loading={form.isSaving}
            loadingLabel={t("Creating…")}
          >
            {hasNextStep ? t("Next") : title}
          </Button>
        </>
      }
    >
      <div className="team-form">
        {parent.name && (
          <p className="team-form__parent clip">{t("Under {{parentTeamName}}", { parentTeamName: parent.name })}</p>
        )}
        {step === "details" ? (
          <DetailsStep form={form} parent={parentTeamId ? parent : null} />
        ) : (
          <TeamFormSubgroupMembersStep
            parent={parent}
            disabled={form.isSaving}
            selectedIds={form.values.memberUserIds}
            onChange={(memberUserIds) => form.set({ memberUserIds })}
          />
        )}
      </div>
    </ModalShell>
  );
}

function DetailsStep({ form, parent }: { form: Form<TeamValues>; parent: CreateParent | null }) {
  const { t } = useTranslation();
  const nameRef = useRef<HTMLInputElement>(null);
  useFocusOnMount(nameRef);
  return (
    <>
      <FormField label={t("Name")} error={form.errors.name}>
        <input
          {...form.text("name")}
          ref={nameRef}
          className="ui-input"
          maxLength={80}
          autoComplete="off"
          placeholder={parent ? t("Design squad") : t("Acme Engineering")}
        />
      </FormField>
      <FormField
        label={english("Description")}
        labelAside={<span className="ui-field__hint">{t("optional")}</span>}
        error={form.errors.description}
      >
        <input
          {...form.text("description")}
          className="ui-input"
          maxLength={500}
          autoComplete="off"
          placeholder={t("What this team is for")}
        />
      </FormField>
      {parent ? (
        <p className="team-form__note">
          {english(`Nested teams are private. Choose who can access this ${parent.childLabel} on the next step.`)}
        </p>
      ) : (
        <RadioGroup
          label={t("Who can join")}
          options={JOIN_OPTIONS.map(({ value, label }) => ({ value, label: t(label) }))}
          value={form.values.privacy}
          onChange={(privacy) => form.set({ privacy })}
        />
      )}
    </>
  );
}

function CancelButton({ disabled }: { disabled: boolean }) {
  const { t } = useTranslation();
  const requestClose = useModalShellRequestClose();
  return (
    <Button disabled={disabled} onClick={() => requestClose?.()}>
      {t("Cancel")}
    </Button>
  );
}
