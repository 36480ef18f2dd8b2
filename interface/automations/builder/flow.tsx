import { clamp } from "@shared/common/clamp";
import { AUTOMATION_MAX_ACTIONS } from "@shared/company/automations/actions";
import type { AutomationTriggerKind } from "@shared/company/automations/triggers";
import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { announcePlace } from "../../kit/announcer";
import { classNames } from "../../kit/class-names";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { PickMenu } from "../../kit/menus/pick-menu";
import { RowMenu } from "../../kit/menus/row-menu";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import { resolveSortableKeyboardStep } from "../../kit/reorder/sortable-grip-handle";
import { SortableGripList } from "../../kit/reorder/sortable-grip-list";
import {
  AUTOMATION_ACTION_OPTIONS,
  AUTOMATION_TRIGGER_OPTIONS,
  availableAutomationActionGroups,
} from "../model/catalogue";
import { actionStepId, actionsStepNumber, type DraftStep, draftHasFilterStep, type StepId } from "../model/draft";
import type { AutomationNames } from "../model/options";
import {
  actionRowParts,
  conditionsRowParts,
  plainSentence,
  type SentencePart,
  triggerRowParts,
} from "../wording/sentence";
import { AutomationSentence } from "./sentence";
import type { BuilderController } from "./use-draft";

interface FlowProps {
  controller: BuilderController;
  names: AutomationNames;
  readOnly: boolean;
}

export function AutomationFlow(props: FlowProps) {
  const { controller, names } = props;
  const { t } = useTranslation();
  const { draft } = controller;
  const { trigger } = draft;
  const flowRef = useRef<HTMLOListElement>(null);
  // The element to focus after a render. A card loses the focus when it is moved, and so does a menu when its card is
  // deleted.
  const [focused, setFocused] = useState<{ selector: string } | null>(null);
  useLayoutEffect(() => {
    if (focused) {
      flowRef.current?.querySelector<HTMLElement>(focused.selector)?.focus();
    }
  }, [focused]);
  const focusCard = (id?: StepId) => setFocused({ selector: id ? `[data-step="${id}"]` : '[aria-pressed="true"]' });

  return (
    <ol ref={flowRef} className="flow" aria-label={t("Automation steps")}>
      <StepSection
        number={1}
        title={t("When this happens")}
        hint={t("What starts the automation. For example: a task is marked Done.")}
      >
        <FlowCard
          id="trigger"
          controller={controller}
          icon={trigger ? AUTOMATION_TRIGGER_OPTIONS[trigger.kind].icon : "zap"}
          parts={triggerRowParts(trigger, names)}
        />
      </StepSection>
      {trigger && draftHasFilterStep(draft) && (
        <StepSection
          optional
          number={2}
          title={t("Only if")}
          hint={t("Narrow it down so it only runs sometimes. For example: only urgent tasks.")}
        >
          <FilterRow {...props} />
        </StepSection>
      )}
      {trigger && (
        <StepSection
          number={actionsStepNumber(draft)}
          title={t("Do this")}
          hint={t("What Tarnivex does for you, in order. For example: notify the assignee.")}
        >
          <ActionRows {...props} triggerKind={trigger.kind} focusCard={focusCard} />
        </StepSection>
      )}
    </ol>
  );
}

interface StepSectionProps {
  number: number;
  title: string;
  hint: string;
  optional?: boolean;
  children: ReactNode;
}

function StepSection({ number, title, hint, optional, children }: StepSectionProps) {
  const { t } = useTranslation();
  const titleId = useId();
  return (
    <li className="flow-step">
      <span className="flow-step__number" aria-hidden="true">
        {number}
      </span>
      <section aria-labelledby={titleId}>
        <h2 id={titleId}>
          {title}
          {optional && <small className="flow-step__optional">{t("Optional")}</small>}
        </h2>
        <p className="flow-step__hint">{hint}</p>
        {children}
      </section>
    </li>
  );
}

function FilterRow({ controller, names, readOnly }: FlowProps) {
  const { t } = useTranslation();
  const { draft, selected, select } = controller;
  if (draft.conditions) {
    return (
      <FlowCard
        id="conditions"
        controller={controller}
        icon="filter"
        parts={conditionsRowParts(draft.conditions, names)}
      />
    );
  }
  return readOnly ? (
    <p className="muted">{t("Runs every time. No filters.")}</p>
  ) : (
    <button
      type="button"
      className="rd-add"
      aria-pressed={selected === "conditions"}
      onClick={() => select("conditions")}
    >
      <RdIcon name="filter" size="sm" />
      {t("Add a filter")}
    </button>
  );
}

interface ActionRowsProps extends FlowProps {
  triggerKind: AutomationTriggerKind;
  /** Focuses this card, or the selected one. */
  focusCard: (id?: StepId) => void;
}

const keyOf = ({ key }: DraftStep) => key;

function ActionRows({ controller, names, readOnly, triggerKind, focusCard }: ActionRowsProps) {
  const { t } = useTranslation();
  const { steps } = controller.draft;
  const isFull = steps.length >= AUTOMATION_MAX_ACTIONS;
  const addText = steps.length === 0 ? t("Add an action") : t("Add another action");

  const textOf = ({ action }: DraftStep) => plainSentence(actionRowParts(action, names));

  function renderStep(step: DraftStep, index: number) {
    const { key, action } = step;
    const id = actionStepId(key);
    const move = (delta: number) => {
      controller.moveStepTo(key, index + delta);
      focusCard(id);
      announcePlace(textOf(step), clamp(index + delta, 0, steps.length - 1), steps.length);
    };
    const thenFocus = (act: (key: string) => void) => () => {
      act(key);
      focusCard();
    };
    const items: ContextMenuItem[] = [
      { id: "up", label: t("Move up"), disabled: index === 0, onSelect: () => move(-1) },
      { id: "down", label: t("Move down"), disabled: index === steps.length - 1, onSelect: () => move(1) },
      { id: "dup", label: t("Duplicate"), disabled: isFull, onSelect: thenFocus(controller.duplicateStep) },
      { id: "delete", label: t("Remove this action"), destructive: true, onSelect: thenFocus(controller.removeStep) },
    ];
    return (
      <FlowCard
        id={id}
        controller={controller}
        icon={AUTOMATION_ACTION_OPTIONS[action.kind].icon}
        parts={actionRowParts(action, names)}
        onMove={readOnly ? undefined : move}
      >
        {!readOnly && <RowMenu label={t("Action {{n}} options", { n: index + 1 })} items={items} />}
      </FlowCard>
    );
  }

  const actionGroups = () =>
    availableAutomationActionGroups(triggerKind).map((group) => ({
      ...group,
      options: group.options.map(({ kind, label, icon }) => ({
        value: kind,
        label,
        icon: <RdIcon name={icon} size="sm" />,
      })),
    }));

  return (
    <>
      <SortableGripList
        className="flow-step__cards"
        items={steps}
        getId={keyOf}
        getTitle={textOf}
        canDrag={() => !readOnly}
        onReorder={(from, to) => controller.moveStepTo(steps[from]?.key ?? "", to)}
        renderItem={renderStep}
      />
      {!readOnly && !isFull && (
        <PickMenu
          className="rd-add"
          label={t("Add an action")}
          buttonLabel={addText}
          searchable={false}
          groups={actionGroups}
          onPick={(kind) => {
            controller.addStep(kind);
            focusCard();
          }}
        >
          <RdIcon name="plus" size="sm" />
          {addText}
        </PickMenu>
      )}
    </>
  );
}

interface FlowCardProps {
  id: StepId;
  controller: BuilderController;
  icon: RdIconName;
  parts: readonly SentencePart[];
  onMove?: ((delta: number) => void) | undefined;
  /** The card's menu. */
  children?: ReactNode;
}

function FlowCard({ id, controller: { selected, select, issues }, icon, parts, onMove, children }: FlowCardProps) {
  const issue = issues.get(id);
  const moveByKey = (event: KeyboardEvent) => {
    const delta = event.altKey && resolveSortableKeyboardStep(event.key);
    if (onMove && delta) {
      event.preventDefault();
      onMove(delta);
    }
  };
  return (
    <div className={classNames("flow-card", selected === id && "is-selected", issue && "has-issue")}>
      <button
        type="button"
        data-opens
        data-step={id}
        aria-pressed={selected === id}
        aria-keyshortcuts={onMove && "Alt+ArrowUp Alt+ArrowDown"}
        onClick={() => select(id)}
        onKeyDown={moveByKey}
      >
        <RdIcon name={icon} size="sm" />
        <span>
          <AutomationSentence parts={parts} />
          {issue && <small>{issue}</small>}
        </span>
      </button>
      {children}
    </div>
  );
}
