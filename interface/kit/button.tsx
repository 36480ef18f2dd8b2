import { type ComponentProps, type ReactNode, use } from "react";
import { classNames } from "./class-names";
import { RowTitleContext } from "./rows/row-title";
import { Spinner } from "./states/spinner";
import "./button.css";

const VARIANT_CLASS = {
  primary: "primary",
  secondary: "secondary",
  ghost: "tertiary",
  danger: "danger",
  dangerOutline: "danger-outline",
};

export type ButtonVariant = keyof typeof VARIANT_CLASS;

export const buttonVariantClass = (variant: ButtonVariant): string => VARIANT_CLASS[variant];

interface ButtonProps extends ComponentProps<"button"> {
  variant?: ButtonVariant;
  size?: "sm" | "md" | "lg";
  block?: boolean;
  loading?: boolean;
  loadingLabel?: string;
}

export function Button({
  variant = "secondary",
  size = "md",
  block = false,
  loading = false,
  loadingLabel = "Working…",
  className,
  disabled,
  type = "button",
  children,
  ...rest
}: ButtonProps) {
  return (
    <button
      aria-describedby={use(RowTitleContext)}
      // Without this, screen readers would say a tooltip that only repeats the name.
      aria-description={rest.title && rest["aria-label"]?.includes(rest.title) ? "" : undefined}
      {...rest}
      type={type}
      className={classNames(
        "ui-btn",
        `ui-btn--${buttonVariantClass(variant)}`,
        size !== "md" && `ui-btn--${size}`,
        block && "ui-btn--block",
        className,
      )}
      disabled={disabled || loading}
      aria-busy={loading || undefined}
    >
      <ButtonLoader loading={loading} loadingLabel={loadingLabel}>
        {children}
      </ButtonLoader>
    </button>
  );
}

interface ButtonLoaderProps {
  loading: boolean;
  loadingLabel: string;
  children?: ReactNode;
}

/** While loading, the children stay as an invisible placeholder, so that the button keeps its width. */
export function ButtonLoader({ loading, loadingLabel, children }: ButtonLoaderProps) {
  if (!loading) {
    return children;
  }
  return (
    <span className="button-loader">
      <span className="button-loader__placeholder" aria-hidden="true">
        {children}
      </span>
      <span className="button-loader__state">
        <Spinner size="sm" />
        <span className="button-loader__label">{loadingLabel}</span>
      </span>
    </span>
  );
}
