import { type ComponentProps, type ReactNode, useId } from "react";
import { t, useTranslation } from "../../base/i18n";
import { Chip } from "../../kit/chip";
import { classNames } from "../../kit/class-names";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { RdIcon } from "../../kit/rd-icon";
import { RowTitleContext } from "../../kit/rows/row-title";
import { SettingsSetGroup, SettingsSetHeading, SettingsSetRow, SettingsSetRowEnd } from "../../kit/settings-rows";
import { healthLabel, healthTone, type IntegrationHealth } from "./wording";
import "./rows.css";

export const IntegrationRowIcon = ({ children, large }: { children: ReactNode; large?: boolean }) => (
  <span className={classNames("service-tile", large && "service-tile--lg")} aria-hidden="true">
    {children}
  </span>
);

interface IntegrationRowProps {
  icon?: ReactNode;
  title: ReactNode;
  meta?: ReactNode;
  error?: string | null;
  end?: ReactNode;
  className?: string;
  /** Shown below the title. */
  children?: ReactNode;
}

export function IntegrationRow({ icon, title, meta, error, end, className, children }: IntegrationRowProps) {
  const titleId = useId();
  return (
    <div className={classNames("set-row", "service-row", className)}>
      {icon && <IntegrationRowIcon>{icon}</IntegrationRowIcon>}
      <RowTitleContext value={titleId}>
        <div className="set-row__text">
          <b id={titleId}>{title}</b>
          {meta && <p>{meta}</p>}
          {error && (
            <p className="service-row__error" role="alert">
              {error}
            </p>
          )}
          {children}
        </div>
        {end && <SettingsSetRowEnd>{end}</SettingsSetRowEnd>}
      </RowTitleContext>
    </div>
  );
}

/** A small text at the end of a row or below a group. */
export const IntegrationCaption = ({ children }: { children: ReactNode }) =>
  children ? <p className="service-caption">{children}</p> : null;

export const HealthChip = ({ health }: { health: IntegrationHealth }) => (
  <Chip variant="status" tone={healthTone(health)}>
    {healthLabel(health)}
  </Chip>
);

interface IntegrationConnectRowProps extends Pick<IntegrationRowProps, "icon" | "meta"> {
  name: string;
  action?: ReactNode;
  /** Shown instead of the button if the user can't connect the service. */
  note?: string | null;
}

/** A service without a connected account. */
export const IntegrationConnectRow = ({ name, action, note, ...row }: IntegrationConnectRowProps) => (
  <SettingsSetGroup>
    <IntegrationRow {...row} title={name} end={action || (note && <IntegrationCaption>{note}</IntegrationCaption>)} />
  </SettingsSetGroup>
);

interface IntegrationAccountRowProps extends Pick<IntegrationRowProps, "icon" | "title" | "meta"> {
  chip?: ReactNode;
  action?: ReactNode;
  menuLabel?: string;
  menuItems?: readonly ContextMenuItem[];
  menuDisabled?: boolean;
  /** Rows that belong to the account. */
  children?: ReactNode;
}

export function IntegrationAccountRow(props: IntegrationAccountRowProps) {
  const { chip, action, menuLabel, menuItems = [], menuDisabled, children, ...row } = props;
  const { t } = useTranslation();
  const menu = menuItems.length > 0 && (
    <RowMenu label={menuLabel ?? t("Account actions")} items={menuItems} disabled={menuDisabled} />
  );
  const end = (chip || action || menu) && (
    <>
      {chip}
      {action}
      {menu}
    </>
  );
  return (
    <SettingsSetGroup>
      <IntegrationRow {...row} end={end} />
      {children}
    </SettingsSetGroup>
  );
}

interface AccountMenu {
  before?: readonly ContextMenuItem[];
  disconnect: () => void;
}

export const integrationAccountMenuItems = ({ before = [], disconnect }: AccountMenu): ContextMenuItem[] => [
  ...before,
  ...(before.length > 0 ? [{ id: "sep", separator: true } as const] : []),
  {
    id: "disconnect",
    label: t("Disconnect"),
    icon: <RdIcon name="logout" size="sm" />,
    destructive: true,
    onSelect: disconnect,
  },
];

type AddRowButton = Pick<ComponentProps<"button">, "onClick" | "disabled" | "title" | "aria-haspopup">;

export const IntegrationAddRow = ({ label, ...button }: AddRowButton & { label: string }) => (
  <button {...button} type="button" className="set-row service-add">
    <RdIcon name="plus" size="sm" />
    {label}
  </button>
);

interface IntegrationLinkedGroupProps {
  title: string;
  /** The region's name, if the title alone isn't clear. */
  label?: string;
  trailing?: ReactNode;
  children?: ReactNode;
  add?: ReactNode;
  /** Only shown if the list is empty and nothing can be added. */
  empty?: string;
  isEmpty?: boolean;
  /** Shown instead of the rows. */
  loading?: ReactNode;
}

export function IntegrationLinkedGroup(props: IntegrationLinkedGroupProps) {
  const { title, label = title, trailing, children, add, empty, isEmpty = false, loading } = props;
  const emptyRow = isEmpty && empty && (
    <SettingsSetRow>
      <IntegrationCaption>{empty}</IntegrationCaption>
    </SettingsSetRow>
  );
  return (
    <section aria-label={label}>
      <SettingsSetHeading trailing={trailing}>{title}</SettingsSetHeading>
      {(loading || !isEmpty || add || empty) && (
        <SettingsSetGroup>
          {loading || (
            <>
              {children}
              {add || emptyRow}
            </>
          )}
        </SettingsSetGroup>
      )}
    </section>
  );
}
