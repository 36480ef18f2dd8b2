import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { translateLabels, useTranslation } from "../../base/i18n";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { parseTeamDetailTab } from "./tabs";
import { pairedWorkSections } from "./window-bar";
import "./paired-work-switch.css";

/** Switches between habits and routines, or between notes and files. Renders nothing in other sections. */
export function TeamPairedWorkSwitch() {
  const { t } = useTranslation();
  const [query] = useSearchParams();
  const write = useAddressWriter();
  const pair = parseTeamDetailTab(query.get("tab")) === "work" && pairedWorkSections(query.get("section"));
  return (
    pair && (
      <SegmentedControl
        ariaLabel={t(pair.ariaLabel)}
        className="paired-work-switch"
        options={translateLabels(pair.options, t)}
        value={pair.value}
        onChange={(section) =>
          write(({ params }) => withParams(params, { tab: "work", section }), { push: { state: null } })
        }
      />
    )
  );
}
