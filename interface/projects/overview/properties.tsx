import { PROJECT_STATUS_LABELS, projectStatusSchema } from "@shared/productivity/projects";
import { useTranslation } from "../../base/i18n";
import { ProjectColorMenu, ProjectSwatch } from "../../core/projects/color-menu";
import { projectColorName } from "../../core/projects/colors";
import {
  HEALTH_CHIP_TONES,
  PROJECT_HEALTH_OPTIONS,
  ProjectHealthLabel,
  projectHealthPresentation,
} from "../../core/projects/health";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { TeamAvatar } from "../../kit/avatar";
import { Chip } from "../../kit/chip";
import { classNames } from "../../kit/class-names";
import { MenuItem, MenuSeparator } from "../../kit/menus/menu-item";
import { RdMenuPanel } from "../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../kit/menus/use-rd-menu";
import { RdIcon } from "../../kit/rd-icon";
import { RdPropSelect } from "../../kit/rows/rd-prop-select";
import { TaskDetailPropRow as Prop } from "../../tasks/form/prop-row";
import { TaskSection } from "../../tasks/form/section";
import { useTasks } from "../../tasks/store/context";
import { useProjectScreen } from "../detail/context";
import { memberName, monthDayLabel, type ProjectSummary } from "../model";
import { authorName, healthHistory, reportDate } from "../updates/model";
import { setProjectHealth } from "../writes";

const HEALTH_MENU_HEIGHT = 260;
const STATUS_COLORS = { active: "var(--accent-line)", completed: "var(--success)", archived: "var(--text-tertiary)" };

export function ProjectPropertiesPanel({ derived }: { derived: ProjectSummary }) {
  const { t } = useTranslation();
  const { project, scope, caps, patch, setView } = useProjectScreen();
  const { hasList } = useTasks();
  const owner = scope.kind === "team" && (memberName(scope.members, project.userId) || t("Owner"));
  const isHealthEditable = caps.canSetHealth && !caps.readOnly;
  return (
    <div className="project__props">
      <div className="props">
        <Prop label={t("Status")}>
          <RdPropSelect
            label={t("Status")}
            align="end"
            disabled={caps.readOnly}
            value={project.status}
            options={projectStatusSchema.options.map((value) => ({
              value,
              label: t(PROJECT_STATUS_LABELS[value]),
              leading: <i className="ui-dot" style={{ "--dot": STATUS_COLORS[value] }} />,
            }))}
            onChange={(status) => patch({ status })}
          />
        </Prop>
        {(isHealthEditable || project.health) && (
          <Prop label={t("Health")}>
            <ProjectHealthMenu disabled={!isHealthEditable} />
          </Prop>
        )}
        <Prop label={t("Progress")}>
          <span className="prop__value num">{hasList && `${derived.progress}%`}</span>
        </Prop>
        {derived.dateRangeLabel ? (
          <Prop label={t("Dates")}>
            <span className="prop__value">
              <RdIcon name="calendar" size="sm" />
              <span className="clip">{derived.dateRangeLabel}</span>
            </span>
          </Prop>
        ) : (
          hasList &&
          !caps.readOnly && (
            <Prop label={t("Dates")}>
              <button type="button" className="rd-prop__value is-unset" onClick={() => setView("timeline")}>
                {t("+ Set dates")}
              </button>
            </Prop>
          )
        )}
        {scope.kind === "team" ? (
          <Prop label={t("Team")}>
            <span className="prop__value">
              <TeamAvatar size="xs" id={scope.teamId} name={scope.teamName} />
              <span className="clip">{scope.teamName}</span>
            </span>
          </Prop>
        ) : (
          <Prop label={t("Workspace")}>
            <span className="prop__value">{project.lifeContext === "business" ? t("Business") : t("Personal")}</span>
          </Prop>
        )}
        {owner && (
          <Prop label={t("Owner")}>
            <span className="prop__value">
              <MemberAvatar size="xs" seed={project.userId} name={owner} />
              <span className="clip">{owner}</span>
            </span>
          </Prop>
        )}
        <Prop label={t("Color")}>
          <ColorButton />
        </Prop>
        <Prop label={t("Created")}>
          <span className="prop__value">{monthDayLabel(project.createdAt)}</span>
        </Prop>
      </div>
      <HealthHistory />
    </div>
  );
}

function ProjectHealthMenu({ disabled }: { disabled: boolean }) {
  const { t } = useTranslation();
  const { project, caps, openComposer, tellFailure } = useProjectScreen();
  const menu = useRdMenu();
  const { health } = project;
  const choose = (chosen: Parameters<typeof setProjectHealth>[1]) =>
    menu.closeAnd(() => setProjectHealth(project, chosen).catch(tellFailure));
  return (
    <div ref={menu.rootRef}>
      <button
        {...menu.triggerProps}
        type="button"
        className={classNames("rd-prop__value", !health && "is-unset")}
        aria-label={health ? `${t("Health")}: ${projectHealthPresentation(health).label}` : undefined}
        disabled={disabled}
      >
        {health ? <ProjectHealthLabel health={health} /> : t("+ Set health")}
        <RdIcon name="down" size="sm" />
      </button>
      <RdMenuPanel
        menu={menu}
        label={t("Set health")}
        maxHeight={HEALTH_MENU_HEIGHT}
        head={<div className="ui-menu__head">{t("Set health")}</div>}
      >
        {PROJECT_HEALTH_OPTIONS.map(({ value }) => (
          <MenuItem key={value} role="menuitemradio" checked={value === health} onClick={choose(value)}>
            <ProjectHealthLabel health={value} />
          </MenuItem>
        ))}
        <MenuSeparator />
        <MenuItem onClick={choose(null)}>{t("Clear health")}</MenuItem>
        {caps.canPostUpdate && (
          <MenuItem icon={<RdIcon name="megaphone" size="sm" />} onClick={menu.closeAnd(openComposer)}>
            {t("Post an update instead…")}
          </MenuItem>
        )}
      </RdMenuPanel>
    </div>
  );
}

function ColorButton() {
  const { t } = useTranslation();
  const { project, caps, patch } = useProjectScreen();
  const menu = useRdMenu();
  const name = projectColorName(project.color);
  return (
    <div ref={menu.rootRef}>
      <button
        {...menu.triggerProps}
        type="button"
        className="rd-prop__value"
        aria-label={`${t("Color")}: ${name}`}
        disabled={caps.readOnly}
      >
        <ProjectSwatch color={project.color} />
        {name}
      </button>
      <ProjectColorMenu menu={menu} color={project.color} onPick={(color) => patch({ color })} />
    </div>
  );
}

function HealthHistory() {
  const { t } = useTranslation();
  const { reports, members } = useProjectScreen();
  const entries = healthHistory(reports.published).map((report) => {
    const { label, tone } = projectHealthPresentation(report.health);
    return (
      <li key={report.id}>
        <Chip
          tone={tone === "none" ? "neutral" : HEALTH_CHIP_TONES[tone]}
          icon={<RdIcon name={tone === "ok" || tone === "done" ? "check" : "flag"} size="sm" />}
        />
        <span className="rd-row__title">
          <b>{label}</b>
          <small>{`${authorName(members, report)} · ${monthDayLabel(reportDate(report))}`}</small>
        </span>
      </li>
    );
  });
  return (
    entries.length > 0 && (
      <div className="health-history">
        <TaskSection title={t("Health history")}>
          <ol>{entries}</ol>
        </TaskSection>
      </div>
    )
  );
}
