import type { ReactNode } from "react";
import { useAuth } from "../../auth/auth-context";
import { UnsavedChangesProvider } from "../../kit";
import { RequiredUpdateGate } from "./required-update-gate";
import { UpdateInstallProvider } from "./update-install";
import { useUpdateBoot } from "./use-update-boot";

/** Around all pages, so that a required update covers those for signing in too. */
export function AppUpdateChrome({ children }: { children: ReactNode }) {
  useUpdateBoot(useAuth().isLoading);
  return (
    <UpdateInstallProvider>
      <UnsavedChangesProvider>
        {children}
        <RequiredUpdateGate />
      </UnsavedChangesProvider>
    </UpdateInstallProvider>
  );
}
