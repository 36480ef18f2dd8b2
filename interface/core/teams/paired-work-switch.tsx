import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useTranslation } from "../../base/i18n";
import { SegmentedControl } from "../../kit";
import { parseTeamDetailTab } from "./tabs";
import { pairedWorkSections } from "./window-bar";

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
        options={pair.options.map(({ value, label }) => ({ value, label: t(label) }))}
        value={pair.value}
        onChange={(section) =>
          write(({ params }) => withParams(params, { tab: "work", section }), { push: { state: null } })
        }
      />
    )
  );
}
