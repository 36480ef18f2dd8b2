/*
 * Side panel for adding widgets to the board. It lists the catalogue's single widgets, marking
 * those already in the layout, and below them the projects that can still be pinned. Selecting a
 * row calls an action, and the rows take their state from the layout, so there is no selection
 * state in the panel itself.
 */
import { useTranslation } from "../../../base/i18n";
import { useProjectList } from "../../../core/projects/store";
import { useLifeContext } from "../../../data/life-context";
import { DetailDialog } from "../../../kit/page/detail-dialog";
import { RdIcon, type RdIconName } from "../../../kit/rd-icon";
import { EmptyState } from "../../../kit/states/empty-state";
import { ErrorState } from "../../../kit/states/error-state";
import { addProjectPinWidget, showDashboardWidget } from "./actions";
import { ALL_DASHBOARD_WIDGET_IDS, WIDGET_DEFINITIONS } from "./catalogue";
import type { DashboardLayout } from "./layout";
import { dashboardLayoutPrefs } from "./stored-layout";
import "../widgets/widgets.css";
import "./library-panel.css";

/**
 * `added` compares types, which is enough because these widgets can be on the board once. Pins are
 * handled apart, since they all have the same type.
 */
export function HomeWidgetLibraryPanel({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const { layout } = dashboardLayoutPrefs.useValue();
  return (
    <DetailDialog presentation="panel" title={t("Add widget")} open={open} onClose={onClose}>
      <div className="widget-library">
        {ALL_DASHBOARD_WIDGET_IDS.map((id) => {
          const { icon, label, description } = WIDGET_DEFINITIONS[id];
          return (
            <LibraryRow
              key={id}
              icon={icon}
              label={t(label)}
              description={t(description)}
              added={layout.some(({ type }) => type === id)}
              onSelect={() => showDashboardWidget(id)}
            />
          );
        })}
        <h3 className="ui-menu__head">{t("Pin a project")}</h3>
        <ProjectPins layout={layout} />
      </div>
    </DetailDialog>
  );
}

/**
 * Offers projects that are neither archived nor on the board. A pinned project leaves the list
 * instead of being marked as added, so these rows don't pass `added`.
 */
function ProjectPins({ layout }: { layout: DashboardLayout }) {
  const { t } = useTranslation();
  const { context: lifeContext } = useLifeContext();
  // The list is asked for with the current life context.
  const { projects, isLoading, isUnavailable, error, refresh } = useProjectList({ lifeContext });
  // Pins are matched by the project in their config; other widgets have no config and match none.
  // `filter` returns a new array, so sorting it leaves the store's list as it was.
  const pinnable = projects
    .filter(({ id, status }) => status !== "archived" && !layout.some(({ config }) => config?.projectId === id))
    .sort((a, b) => a.title.localeCompare(b.title));
  // Checked before the empty state, so that a failed load isn't shown as having no projects.
  if (isUnavailable && error) {
    return <ErrorState compact message={error} onRetry={() => void refresh()} />;
  }
  // Waits for loading to end. Until then an empty list shows no rows, rather than a message that
  // may be untrue a moment later.
  if (!isLoading && pinnable.length === 0) {
    return (
      <EmptyState
        compact
        icon="folder"
        title={t("No projects to pin")}
        hint={t("Projects you create can be pinned here.")}
      />
    );
  }
  // All pins share the icon and description of the catalogue; just the label is the project's own
  // title.
  const { icon, description } = WIDGET_DEFINITIONS.project_pin;
  return pinnable.map(({ id, title }) => (
    <LibraryRow
      key={id}
      icon={icon}
      label={title}
      description={t(description)}
      onSelect={() => addProjectPinWidget(id)}
    />
  ));
}

interface LibraryRowProps {
  icon: RdIconName;
  label: string;
  description: string;
  /**
   * Shows a check mark and "On Home", and takes away the click handler. `aria-disabled` alone
   * wouldn't stop a click.
   */
  added?: boolean;
  /**
   * Runs only for rows that aren't added yet.
   */
  onSelect: () => void;
}

/** Not `disabled` after it was selected, because the row would lose the focus. */
function LibraryRow({ icon, label, description, added = false, onSelect }: LibraryRowProps) {
  const { t } = useTranslation();
  return (
    <button type="button" className="rd-row rd-row--tall" aria-disabled={added} onClick={added ? undefined : onSelect}>
      <span className="widget-tile">
        <RdIcon name={icon} size="sm" />
      </span>
      <span className="rd-row__title">
        <span>{label}</span>
        <small>{description}</small>
      </span>
      <span className="rd-row__meta">
        <RdIcon name={added ? "check" : "plus"} size="sm" />
        {added && t("On Home")}
      </span>
    </button>
  );
}
