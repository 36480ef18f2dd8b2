import type { DriveLinkKind } from "@shared/productivity/task-links";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import type { ReportCloudLinkProgress } from "../link-progress";
import { CLOUD_PROVIDER_IDS, resolveCloudPickerModalTitle } from "../providers";
import type { CloudPick, CloudPickerInputs } from "./use-model";
import type { CloudPickerAction } from "./wording";

const pickerCode = lazyModule(() => import("./modal"));

interface CloudPickersProps extends Omit<CloudPickerInputs, "provider" | "open" | "onSelect"> {
  /** The provider whose picker is open. */
  picking: DriveLinkKind | null;
  /** Loads the code before a picker opens. */
  preload?: boolean;
  action?: CloudPickerAction;
  onSelect: (provider: DriveLinkKind, pick: CloudPick, onProgress: ReportCloudLinkProgress) => Promise<unknown>;
}

/** A picker for each provider, so that each remembers its pages while it is closed. */
export function CloudPickers({ picking, preload = false, action = "link", onSelect, ...inputs }: CloudPickersProps) {
  const picker = useLazyModule(pickerCode, preload || picking !== null);
  return (
    picker &&
    CLOUD_PROVIDER_IDS.map((provider) => (
      <picker.CloudPickerModal
        {...inputs}
        key={provider}
        provider={provider}
        open={picking === provider}
        title={resolveCloudPickerModalTitle(provider, action === "attach" ? "attachment" : "library")}
        action={action}
        onSelect={(pick, onProgress) => onSelect(provider, pick, onProgress)}
      />
    ))
  );
}
