import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../../base/i18n";
import { resolveProjectLabel, useProjectsByIds } from "../../../core/projects/picker-projects";
import { Button } from "../../../kit/button";
import { Chip } from "../../../kit/chip";
import { RdIcon } from "../../../kit/rd-icon";
import { TASK_PRIORITIES } from "../../model/constants";
import { useTasks } from "../../store/context";
import { countActiveFilters } from "../../store/filter-spec";
import { useProjectLockedFilter } from "../../store/project-lock";
import { isTeamScope } from "../../store/scope";
import "./filters.css";

/** The active filters, each with a button to remove it. There is none for the search and the assignee. */
export function TasksActiveFilterChips() {
  const { t } = useTranslation();
  const store = useTasks();
  const { filterCat, filterPriority, filterTags, filterProjectId } = store;
  const count = countActiveFilters({ filterCat, filterPriority, filterTags, filterProjectId });
  if (count === 0) {
    return null;
  }
  const category = store.categories.find(({ id }) => id === filterCat);
  return (
    <div className="tasks-subbar">
      {filterCat !== "all" && (
        <FilterChip
          kind="category"
          label={category?.name ?? t("Category")}
          color={category?.color}
          onRemove={() => store.setFilterCat("all")}
        />
      )}
      {filterPriority !== "all" && (
        <FilterChip
          kind="priority"
          label={t(TASK_PRIORITIES[filterPriority].label)}
          onRemove={() => store.setFilterPriority("all")}
        />
      )}
      {filterTags.map((tag) => (
        <FilterChip key={tag} kind="tag" label={tag} onRemove={() => store.toggleFilterTag(tag)} />
      ))}
      {filterProjectId && <ProjectChip projectId={filterProjectId} />}
      {count > 1 && (
        <Button
          variant="ghost"
          size="sm"
          onClick={() => {
            focusFilterButton();
            store.clearFilters();
          }}
        >
          {t("Clear all")}
        </Button>
      )}
    </div>
  );
}

const focusFilterButton = () => document.querySelector<HTMLElement>("[data-task-filter]")?.focus();

/** Move the focus before the chip disappears. */
function passFocusOn(chip: HTMLElement) {
  const chips = [...(chip.parentElement?.querySelectorAll<HTMLElement>(".ui-chip:enabled") ?? [])];
  const index = chips.indexOf(chip);
  const neighbour = chips[index + 1] ?? chips[index - 1];
  if (neighbour) {
    neighbour.focus();
  } else {
    focusFilterButton();
  }
}

function ProjectChip({ projectId }: { projectId: string }) {
  const { t } = useTranslation();
  const { setFilterProjectId, scopeMeta } = useTasks();
  const { scope } = scopeMeta;
  const { projects } = useProjectsByIds(
    { lifeContext: scope.lifeContext, teamId: isTeamScope(scope) ? scope.teamId : null },
    [projectId],
  );
  const { isLocked } = useProjectLockedFilter();
  const label = resolveProjectLabel(projects, projectId) ?? t("Project");
  return <FilterChip kind="project" label={label} locked={isLocked} onRemove={() => setFilterProjectId(null)} />;
}

const KIND_NOUNS = { category: msg("category"), priority: msg("priority"), tag: msg("tag"), project: msg("project") };

interface FilterChipProps {
  kind: keyof typeof KIND_NOUNS;
  label: string;
  color?: string | undefined;
  locked?: boolean;
  onRemove: () => void;
}

function FilterChip({ kind, label, color, locked = false, onRemove }: FilterChipProps) {
  const { t } = useTranslation();
  const text = {
    category: t("Category · {{label}}", { label }),
    priority: t("Priority · {{label}}", { label }),
    tag: `#${label}`,
    project: t("Project · {{label}}", { label }),
  }[kind];
  return (
    <Chip
      as="button"
      variant="filter"
      selected
      icon={color && <i className="ui-dot" style={{ "--dot": color }} />}
      disabled={locked}
      onClick={({ currentTarget }) => {
        passFocusOn(currentTarget);
        onRemove();
      }}
    >
      <span className="sr">{t("Remove {{kind}} filter {{label}}", { kind: t(KIND_NOUNS[kind]), label })}</span>
      <span className="clip" aria-hidden="true">
        {text}
      </span>
      <RdIcon name={locked ? "lock" : "x"} size="sm" />
    </Chip>
  );
}
