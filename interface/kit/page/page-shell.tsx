import type { ReactNode, Ref } from "react";
import { classNames } from "../class-names";
import "./page-shell.css";

/** How wide a page's content grows. */
const TIER_CONTAINER_CLASS = {
  /** One form. */
  focused: "tier--focused",
  /** Most pages. */
  workspace: "tier--workspace",
  /** The whole sheet. */
  full: "tier--full",
};

interface PageShellProps {
  tier: keyof typeof TIER_CONTAINER_CLASS;
  header?: ReactNode;
  children: ReactNode;
  className?: string;
  containerClassName?: string;
  bodyClassName?: string;
  /** The page is as high as the sheet even when its content isn't. */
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
