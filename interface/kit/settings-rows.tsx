import { type MouseEvent, type ReactNode, use, useId } from "react";
import { RowButton } from "./rows/row-button";
import { RowTitleContext } from "./rows/row-title";
import "./settings-rows.css";

interface WithChildren {
  children: ReactNode;
}

/** The column that holds a settings panel. */
export const SettingsPanelMeasure = ({ children }: WithChildren) => <div className="set-panel">{children}</div>;

/** Not a heading, because the page's own heading says the same. */
export const SettingsPanelTitle = ({ children }: WithChildren) => <div className="set-panel__title">{children}</div>;

/** The heading of a group of rows. */
export const SettingsSetHeading = ({ children, trailing }: WithChildren & { trailing?: ReactNode }) => (
  <div className="set-heading">
    <h2>{children}</h2>
    {trailing}
  </div>
);

export const SettingsSetGroup = ({ children }: WithChildren) => <div className="set-group">{children}</div>;

export const SettingsSetRow = ({ leading, children }: WithChildren & { leading?: ReactNode }) => (
  <div className="set-row">
    <RowTitleContext value={useId()}>
      {leading}
      {children}
    </RowTitleContext>
  </div>
);

interface SettingsSetRowTextProps {
  title: ReactNode;
  description?: ReactNode;
}

/** Children are shown below the description, for example a progress bar. */
export const SettingsSetRowText = ({
  title,
  description,
  children,
}: SettingsSetRowTextProps & { children?: ReactNode }) => (
  <div className="set-row__text">
    <b id={use(RowTitleContext)}>{title}</b>
    {description && <p>{description}</p>}
    {children}
  </div>
);

/** The place for the row's control. */
export const SettingsSetRowEnd = ({ children }: WithChildren) => <div className="set-row__end">{children}</div>;

/** For several buttons in a row. */
export const SettingsSetRowActions = ({ children }: WithChildren) => <div className="set-row__actions">{children}</div>;

/** An ordinary row: texts, with a control or a value at the end. */
export const SettingsRow = ({
  leading,
  children,
  ...text
}: SettingsSetRowTextProps & { leading?: ReactNode; children?: ReactNode }) => (
  <SettingsSetRow leading={leading}>
    <SettingsSetRowText {...text} />
    {children && <SettingsSetRowEnd>{children}</SettingsSetRowEnd>}
  </SettingsSetRow>
);

interface PressableRowProps extends SettingsSetRowTextProps {
  leading?: ReactNode;
  /** May contain buttons. Clicking them doesn't activate the row. */
  children?: ReactNode;
  onPress: () => void;
}

/** A row that opens another page or dialog. */
export function SettingsPressableRow({ leading, title, description, children, onPress }: PressableRowProps) {
  const titleId = useId();
  function press({ target }: MouseEvent) {
    if (!(target instanceof Element && target.closest(".set-row__end button"))) {
      onPress();
    }
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: keyboard users have its `RowButton`
    <div className="set-row set-row--pressable" onClick={press}>
      <RowButton labelledBy={titleId} />
      <RowTitleContext value={titleId}>
        {leading}
        <SettingsSetRowText title={title} description={description} />
        {children && <SettingsSetRowEnd>{children}</SettingsSetRowEnd>}
      </RowTitleContext>
    </div>
  );
}

/** A row that opens a page in the system's browser. */
export const SettingsOutsideLinkRow = ({
  href,
  leading,
  children,
  ...text
}: Omit<PressableRowProps, "onPress"> & { href: string }) => (
  <a className="set-row set-row--pressable" href={href} target="_blank" rel="noopener noreferrer">
    {leading}
    <SettingsSetRowText {...text} />
    {children && <SettingsSetRowEnd>{children}</SettingsSetRowEnd>}
  </a>
);
