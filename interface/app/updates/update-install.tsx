import { type ReactNode, useCallback, useId, useMemo, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { provided } from "../../base/provided";
import { BrandLogo } from "../../kit/brand-logo";
import { ProgressBar } from "../../kit/states/progress-bar";
import { UpdateCover } from "./update-cover";

interface UpdateInstall {
  showInstalling: (version: string) => void;
  hideInstalling: () => void;
  isInstalling: boolean;
  installVersion: string | null;
}

export const [UpdateInstallContext, useUpdateInstall] = provided<UpdateInstall>(
  "useUpdateInstall",
  "UpdateInstallProvider",
);

/** Covers the window while an update is being installed. The client restarts afterwards. */
export function UpdateInstallProvider({ children }: { children: ReactNode }) {
  const [installVersion, setInstallVersion] = useState<string | null>(null);
  const hideInstalling = useCallback(() => setInstallVersion(null), []);
  const install = useMemo<UpdateInstall>(
    () => ({
      showInstalling: setInstallVersion,
      hideInstalling,
      isInstalling: installVersion !== null,
      installVersion,
    }),
    [installVersion, hideInstalling],
  );
  return (
    <UpdateInstallContext value={install}>
      {children}
      {installVersion !== null && <UpdateInstallOverlay version={installVersion} />}
    </UpdateInstallContext>
  );
}

function UpdateInstallOverlay({ version }: { version: string }) {
  const { t } = useTranslation();
  const id = useId();
  return (
    <UpdateCover labelledBy={`${id}-title`} describedBy={`${id}-text`} busy>
      <BrandLogo />
      <h1 id={`${id}-title`}>{t("Updating Tarnivex")}</h1>
      <p id={`${id}-text`}>{t("Installing version {{version}}. This may take a moment", { version })}</p>
      <ProgressBar label={t("Update install progress")} percent={null} />
    </UpdateCover>
  );
}
