import type { Habit } from "@shared/productivity/habits";
import type { Routine } from "@shared/productivity/routines";
import { useState } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter } from "../base/address-writer";
import { useTranslation } from "../base/i18n";
import { SegmentedControl } from "../kit/fields/segmented-control";
import {
  libraryWindowBarCountMeta,
  PersonalPageShell,
  showPageHeaderCreateAction,
} from "../kit/library/personal-page-shell";
import { splitBarLeadWidth } from "../kit/library/split-pane";
import { PageHeader } from "../kit/page/page-header";
import { HabitsBarActions, HabitsPageBody } from "./habits/body";
import { HabitsProvider, useHabits } from "./habits/provider";
import { useItemDialog } from "./library/item-dialog";
import { LibraryCreateButton } from "./library/page-body";
import { ROUTINES_LIST_PANE_RESIZE, RoutinesPageBody } from "./routines/body";
import { RoutinesProvider, useRoutines } from "./routines/provider";

type Tab = "habits" | "routines";

const parseTab = (value: string | null): Tab => (value === "routines" ? "routines" : "habits");

/** Both tabs load when the page is opened. */
export const HabitsPage = () => (
  <HabitsProvider>
    <RoutinesProvider>
      <HabitsAndRoutines />
    </RoutinesProvider>
  </HabitsProvider>
);

/** The tabs share one window bar, so that the switch keeps the focus. */
function HabitsAndRoutines() {
  const { t } = useTranslation();
  const [params] = useSearchParams();
  const writeAddress = useAddressWriter();
  const tab = parseTab(params.get("tab"));
  const habitDialog = useItemDialog<Habit>();
  const routineDialog = useItemDialog<Routine>();
  const { habits, isLoading: habitsLoading } = useHabits();
  const { routines, isLoading: routinesLoading } = useRoutines();

  // The tab may change while a dialog is open, for example with "Back". Close the dialog then.
  const [shownTab, setShownTab] = useState(tab);
  if (tab !== shownTab) {
    setShownTab(tab);
    habitDialog.close();
    routineDialog.close();
  }

  const showsRoutines = tab === "routines";
  const count = (showsRoutines ? routines : habits).length;
  const actions = showsRoutines ? (
    <LibraryCreateButton label={t("New routine")} onClick={routineDialog.openCreate} />
  ) : (
    <HabitsBarActions dialog={habitDialog} />
  );
  const header = (
    <PageHeader
      title={t("Habits")}
      meta={libraryWindowBarCountMeta(count) ?? null}
      lead={{
        width: showsRoutines ? splitBarLeadWidth(ROUTINES_LIST_PANE_RESIZE) : undefined,
        seam: showsRoutines && count > 0,
      }}
      afterTitle={
        <SegmentedControl<Tab>
          ariaLabel={t("Habits or routines")}
          options={[
            { value: "habits", label: t("Habits") },
            { value: "routines", label: t("Routines") },
          ]}
          value={tab}
          onChange={(next) => writeAddress(() => new URLSearchParams(next === "routines" ? { tab: next } : {}))}
        />
      }
      actions={showPageHeaderCreateAction(false, showsRoutines ? routinesLoading : habitsLoading, count) && actions}
    />
  );
  return (
    <PersonalPageShell pageModifier={showsRoutines ? "split-page" : undefined} header={header}>
      {showsRoutines ? <RoutinesPageBody dialog={routineDialog} /> : <HabitsPageBody dialog={habitDialog} />}
    </PersonalPageShell>
  );
}
