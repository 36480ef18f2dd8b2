import type { ReactNode } from "react";
import { SettingsSetGroup, SettingsSetHeading, SettingsSetRow, SettingsSetRowText } from "./settings-rows";
import { repeated, SkeletonBlock, SkeletonText } from "./states/skeleton";

/** Pixels, or a CSS length. */
type Length = number | string;

interface SkeletonRowShape {
  titleWidth: Length;
  /** The width of the description. */
  metaWidth?: Length;
  /** The width of a control at the end of the row. */
  actionWidth?: Length;
  /** The width of a text at the end of the row, if there is no control. */
  valueWidth?: Length;
  leading?: ReactNode;
}

export interface SettingsSkeletonGroup {
  /** Already translated. */
  heading?: string;
  rows: readonly SkeletonRowShape[];
}

function SettingsSkeletonTrailing({ actionWidth, valueWidth }: Pick<SkeletonRowShape, "actionWidth" | "valueWidth">) {
  if (actionWidth) {
    return <SkeletonBlock width={actionWidth} height="var(--control-md)" radius="var(--radius-md)" />;
  }
  return valueWidth ? <SkeletonText width={valueWidth} /> : null;
}

export const SettingsSkeletonRow = ({ titleWidth, metaWidth, leading, ...trailing }: SkeletonRowShape) => (
  <SettingsSetRow leading={leading}>
    <SettingsSetRowText
      title={<SkeletonText width={titleWidth} />}
      description={metaWidth !== undefined && <SkeletonText width={metaWidth} />}
    />
    <SettingsSkeletonTrailing {...trailing} />
  </SettingsSetRow>
);

/** Use it inside a `SkeletonRegion`, which hides the headings from screen readers. */
export const SettingsSkeletonGroups = ({ groups }: { groups: readonly SettingsSkeletonGroup[] }) =>
  groups.map(({ heading, rows }, groupIndex) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: placeholders have no ids and never move
    <div key={groupIndex}>
      <SettingsSetHeading>{heading ?? <SkeletonText width={64} />}</SettingsSetHeading>
      <SettingsSetGroup>
        {repeated(rows.length, (index) => rows[index] && <SettingsSkeletonRow {...rows[index]} />)}
      </SettingsSetGroup>
    </div>
  ));
