import type { ComponentProps, ReactNode } from "react";
import { Link } from "react-router";
import { classNames } from "../class-names";
import { RdIcon } from "../rd-icon";
import "../button.css";
import "./feature-link.css";

const VARIANT_CLASS = {
  /** The last row of a section. The whole row is the link. */
  footer: "feature-link--footer",
  /** Inside a text. */
  inline: "app-link feature-link--inline",
  cta: "ui-btn ui-btn--primary",
  back: "ui-btn ui-btn--secondary",
};

interface FeatureLinkLook {
  variant?: keyof typeof VARIANT_CLASS;
  showArrow?: boolean;
  className?: string;
  children: ReactNode;
}

type FeatureLinkProps = FeatureLinkLook &
  (({ as?: undefined } & ComponentProps<typeof Link>) | ({ as: "button" } & ComponentProps<"button">));

/** A link to another page, with an arrow in its direction. */
export function FeatureLink({ variant = "footer", showArrow = true, className, children, ...rest }: FeatureLinkProps) {
  const look = classNames("feature-link", VARIANT_CLASS[variant], className);
  const isBack = variant === "back";
  const content = (
    <>
      {showArrow && isBack && <FeatureLinkArrow back />}
      <span>{children}</span>
      {showArrow && !isBack && <FeatureLinkArrow />}
    </>
  );
  if (rest.as === "button") {
    const { as: _, ...button } = rest;
    return (
      <button {...button} type="button" className={look}>
        {content}
      </button>
    );
  }
  return (
    <Link {...rest} className={look}>
      {content}
    </Link>
  );
}

const FeatureLinkArrow = ({ back = false }: { back?: boolean }) => (
  <RdIcon name="arrowright" size="sm" className={back ? "feature-link__arrow--back" : "feature-link__arrow"} />
);
