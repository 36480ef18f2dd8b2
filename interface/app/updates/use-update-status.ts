import { readErrorMessage } from "@shared/errors/read-error";
import type { UpdateStatus } from "@shared/updates";
import { useCallback, useEffect, useState } from "react";
import { useExitGuard } from "../../kit/dialog/unsaved-changes";
import { useToast } from "../../kit/toasts/toast-provider";
import { useUpdateInstall } from "./update-install";

interface Updates {
  status: UpdateStatus;
  check: () => void;
  download: () => void;
  /** Restarts into the downloaded version, if there is one. */
  install: () => void;
}

/** The state of updates in the main process, and the user's actions. */
export function useUpdateStatus(): Updates {
  const [status, setStatus] = useState<UpdateStatus>({ state: "idle" });
  const { showInstalling, hideInstalling } = useUpdateInstall();
  const confirmExit = useExitGuard();
  const { toast } = useToast();

  const follow = useCallback(
    (next: UpdateStatus) => {
      setStatus(next);
      if (next.state === "installing") {
        showInstalling(next.version);
      } else {
        hideInstalling();
      }
    },
    [showInstalling, hideInstalling],
  );

  useEffect(() => {
    let heard = false;
    const unsubscribe = window.updater?.onStatus((next) => {
      heard = true;
      follow(next);
    });
    // A status that was pushed in the meantime is newer than this answer.
    void window.updater?.getStatus().then((next) => heard || follow(next));
    return () => {
      heard = true;
      unsubscribe?.();
    };
  }, [follow]);

  /** Shows the expected status until the main process reports the real one. */
  const ask = async (source: "check" | "download", expected: UpdateStatus) => {
    follow(expected);
    try {
      follow(await window.updater[source]());
    } catch (failure) {
      const message = readErrorMessage(failure) ?? `Update ${source} failed`;
      follow({ state: "error", message, source, checkedAt: new Date().toISOString() });
    }
  };

  return {
    status,
    check: () => void ask("check", { state: "checking" }),
    download: () => void ask("download", { state: "downloading", percent: 0, transferred: 0, total: 0 }),
    install() {
      if (status.state === "downloaded") {
        confirmExit(() => {
          showInstalling(status.version);
          const installing = window.updater.install();
          // Nothing is installed if a newer update has taken the place of this one while the user was asked.
          installing.then(window.updater.getStatus).then(follow, (failure) => {
            hideInstalling();
            toast.error(readErrorMessage(failure));
          });
        });
      }
    },
  };
}
