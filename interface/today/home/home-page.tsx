import { useEffect, useState } from "react";
import { scheduleAfterStart } from "../../app/after-start";
import { useTranslation } from "../../base/i18n";
import { lazyModule, preloadModule, useLazyModule } from "../../base/lazy-module";
import { useIsShown } from "../../kit/page/kept";
import { PageHeader } from "../../kit/page/page-header";
import { useKeptScroll } from "../../kit/page/use-kept-scroll";
import { useOpenNewTask } from "../../tasks/store/new-task";
import { HomeBarActions, HomeViewSwitch } from "./bar";
import { HomeWidgetsSkeleton } from "./board/skeletons";
import { TodayLoopProviders } from "./day/providers";
import { useTodayLoopPhase } from "./day/use-phase";
import { TodayListView } from "./list/list-view";
import { readHiddenTodaySections, toggleTodaySection } from "./list/sections";
import { TaskPanelSplit } from "./task-panel-split";
import { useHomeViewMode } from "./view-mode";

const boardCode = lazyModule(() => import("./board/view"));
const libraryCode = lazyModule(() => import("./board/library-panel"));
const customizeCode = lazyModule(() => import("./list/customize-panel"));

export function DashboardHomePage() {
  const { t } = useTranslation();
  const isHome = useIsShown();
  const { phase, setPhase } = useTodayLoopPhase();
  const { view, setView, editing, setEditing } = useHomeViewMode();
  const [hidden, setHidden] = useState(readHiddenTodaySections);
  const [customizing, setCustomizing] = useState(false);
  const [libraryOpen, setLibraryOpen] = useState(false);
  const openNewTask = useOpenNewTask();
  const listScrollRef = useKeptScroll();
  const boardScrollRef = useKeptScroll();
  const board = useLazyModule(boardCode, view === "widgets");
  const library = useLazyModule(libraryCode, libraryOpen);
  const customize = useLazyModule(customizeCode, customizing);
  useEffect(() => scheduleAfterStart(() => preloadModule(boardCode)), []);
  return (
    <>
      {isHome && (
        <PageHeader
          title={t("Today")}
          afterTitle={<HomeViewSwitch view={view} onChange={setView} />}
          actions={
            <HomeBarActions
              view={view}
              editing={editing}
              phase={phase}
              onPhase={setPhase}
              onCustomize={() => setCustomizing(true)}
              onEdit={setEditing}
              onAddWidget={() => setLibraryOpen(true)}
              onNewTask={openNewTask}
            />
          }
        />
      )}
      <TodayLoopProviders>
        <TaskPanelSplit>
          {view === "list" ? (
            <TodayListView phase={phase} hidden={hidden} scrollRef={listScrollRef} />
          ) : board ? (
            <board.HomeWidgetsView
              editing={editing}
              onAddWidget={() => setLibraryOpen(true)}
              scrollRef={boardScrollRef}
            />
          ) : (
            <HomeWidgetsSkeleton />
          )}
        </TaskPanelSplit>
        {library && (
          <library.HomeWidgetLibraryPanel
            open={view === "widgets" && libraryOpen}
            onClose={() => setLibraryOpen(false)}
          />
        )}
        {customize && (
          <customize.TodayCustomizePanel
            open={view === "list" && customizing}
            hidden={hidden}
            onToggle={(id) => setHidden(toggleTodaySection(hidden, id))}
            onClose={() => setCustomizing(false)}
          />
        )}
      </TodayLoopProviders>
    </>
  );
}
