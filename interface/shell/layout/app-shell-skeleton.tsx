import { useEffect, useState } from "react";
import { APP_SHELL_SKELETON_DELAY_MS, getBootSessionElapsedMs, isBootSplashVisible } from "../../app/boot-splash";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit/class-names";
import { SkeletonBlock, SkeletonCircle, SkeletonRegion } from "../../kit/states/skeleton";
import { useCustomWindowControls, WindowControls } from "../../kit/window-controls";
import "./window.css";
import "./app-shell-skeleton.css";
import "../../kit/page/page-header.css";

const NAV_GROUPS = [
  ["62%", "48%", "54%", "44%"],
  ["46%", "42%", "50%", "58%", "56%", "52%"],
  ["60%", "48%"],
];
const ROW_WIDTHS = ["58%", "46%", "64%", "40%", "52%", "61%", "44%", "55%"];

/** The placeholder of the signed-in window. `overlay` shows it above the real window while that is being prepared. */
export function AuthenticatedAppShellSkeleton({ overlay = false }: { overlay?: boolean }) {
  const { t } = useTranslation();
  const drawsControls = useCustomWindowControls();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form controls
    <div
      className={classNames("sk-app", overlay && "sk-app--overlay")}
      role="group"
      aria-busy="true"
      aria-label={t("Loading workspace")}
    >
      <div className={classNames("sk-side", !drawsControls && "sk-side--system-buttons")} aria-hidden="true">
        <div className="sk-line sk-line--place">
          <SkeletonBlock width={22} height={22} radius={6} />
          <SkeletonBlock width="52%" height={12} radius={4} />
        </div>
        {NAV_GROUPS.map((widths, index) => (
          <div key={widths.join()} className="sk-group">
            {index > 0 && (
              <div className="sk-line sk-line--label">
                <SkeletonBlock width={56} height={10} radius={4} />
              </div>
            )}
            {widths.map((width) => (
              <div key={width} className="sk-line sk-line--nav">
                <SkeletonBlock width={16} height={16} radius={4} />
                <SkeletonBlock width={width} height={11} radius={4} />
              </div>
            ))}
          </div>
        ))}
        <div className="sk-line sk-line--user">
          <SkeletonCircle size={22} />
          <SkeletonBlock width="46%" height={11} radius={4} />
        </div>
      </div>
      <div className="sheet">
        <div className="window-bar window-drag">
          <div className="page-head" aria-hidden="true">
            <SkeletonBlock width={120} height={14} radius={4} />
            <div className="actions">
              <SkeletonBlock width={96} height={30} radius={7} />
            </div>
          </div>
          {drawsControls && <WindowControls />}
        </div>
        <SkeletonRegion label={t("Loading workspace")} className="sk-rows">
          {ROW_WIDTHS.map((width) => (
            <div key={width} className="sk-line sk-line--row">
              <SkeletonCircle size={16} />
              <SkeletonBlock width={width} height={12} radius={4} />
            </div>
          ))}
        </SkeletonRegion>
      </div>
    </div>
  );
}

/** "none" during the splash and a quick start, so that the placeholder doesn't appear for just a moment. */
export function useAppShellLoadingFallback(isActive: boolean): "none" | "skeleton" {
  const [slow, setSlow] = useState(() => isActive && getBootSessionElapsedMs() >= APP_SHELL_SKELETON_DELAY_MS);
  useEffect(() => {
    const remaining = APP_SHELL_SKELETON_DELAY_MS - getBootSessionElapsedMs();
    setSlow(isActive && remaining <= 0);
    if (isActive && remaining > 0) {
      const timer = setTimeout(setSlow, remaining, true);
      return () => clearTimeout(timer);
    }
  }, [isActive]);
  return isActive && slow && !isBootSplashVisible() ? "skeleton" : "none";
}
