import type { ReactNode, Ref } from "react";
import { classNames } from "../class-names";
import "./page-shell.css";

/** The largest width of a page's content. */
const TIER_CONTAINER_CLASS = {
  /** For a single form. */
  focused: "tier--focused",
  /** For most pages. */
  workspace: "tier--workspace",
  /** The whole width. */
  full: "tier--full",
};

interface PageShellProps {
  tier: keyof typeof TIER_CONTAINER_CLASS;
  header?: ReactNode;
  children: ReactNode;
  className?: string;
  containerClassName?: string;
  bodyClassName?: string;
  /** Makes the page as high as the window, even with little content. */
  fullBleed?: boolean;
  /** The element that scrolls. */
  scrollRef?: Ref<HTMLDivElement>;
}

export const PageShell = ({
  tier,
  header,
  children,
  className,
  containerClassName,
  bodyClassName,
  fullBleed = false,
  scrollRef,
}: PageShellProps) => (
  <div ref={scrollRef} className={classNames("page", (fullBleed || tier === "full") && "page--fill", className)}>
    <div className={classNames("tier", TIER_CONTAINER_CLASS[tier], containerClassName)}>
      {header}
      <div className={classNames("page__body", bodyClassName)}>{children}</div>
    </div>
  </div>
);
