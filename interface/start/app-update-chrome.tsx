import type { ReactNode } from "react";
import { RequiredUpdateGate } from "../app/updates/required-update-gate";
import { UpdateInstallProvider } from "../app/updates/update-install";
import { useUpdateBoot } from "../app/updates/use-update-boot";
import { useAuth } from "../auth/auth-context";
import { UnsavedChangesProvider } from "../kit/dialog/unsaved-changes";

/** Around all pages, so that a required update also covers the sign-in page. */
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
