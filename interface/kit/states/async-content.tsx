import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { type SmoothLoadingOptions, useSmoothLoading } from "../../base/use-smooth-loading";
import { classNames } from "../class-names";
import { useAnimatedPresence } from "../dialog/presence";
import "./async-content.css";

interface AsyncContentProps extends SmoothLoadingOptions {
  loading: boolean;
  /** Usually a skeleton. */
  fallback: ReactNode;
  /** Only rendered once loaded. */
  children: ReactNode;
  className?: string;
  /** A translated description of what is loading, for screen readers. */
  label?: string;
}

/** Switches between a placeholder and the loaded content without flickering. */
export function AsyncContent(props: AsyncContentProps) {
  const { loading, fallback, children, className, label, showDelay, minVisible = 0 } = props;
  const { t } = useTranslation();
  const waiting = useSmoothLoading(loading, { showDelay, minVisible });
  const { mounted } = useAnimatedPresence(waiting);
  const ready = !loading;
  const shown = ready && !waiting;
  const swapsAtOnce = minVisible === 0;
  return (
    <div
      className={classNames(
        "async-content",
        swapsAtOnce && "async-content--instant-swap",
        swapsAtOnce && ready && !mounted && "async-content--quick",
        className,
      )}
      data-loading={loading}
      data-content-ready={ready}
      aria-busy={waiting}
    >
      <div className="async-content__pane async-content__pane--content" data-visible={shown} aria-hidden={!shown}>
        {ready && children}
      </div>
      {mounted && (
        <div
          className="async-content__pane async-content__pane--fallback"
          data-visible={waiting}
          aria-hidden={!waiting}
        >
          {fallback}
          <span className="loading-region__status sr" role="status">
            {label ?? t("Loading")}
          </span>
        </div>
      )}
    </div>
  );
}
