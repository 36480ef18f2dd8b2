import type { ComponentProps, Ref } from "react";
import { classNames } from "./class-names";
import { RdIcon } from "./rd-icon";
import "./form-field.css";
import "./list-search-field.css";

interface ListSearchFieldProps extends Omit<ComponentProps<"input">, "size" | "onChange" | "value" | "ref" | "type"> {
  value: string;
  onChange: (text: string) => void;
  size?: "sm" | "md";
  /** Without a ground of its own. */
  quiet?: boolean;
  inputRef?: Ref<HTMLInputElement>;
}

export const ListSearchField = ({
  value,
  onChange,
  size = "md",
  quiet = false,
  className,
  inputRef,
  disabled,
  ...input
}: ListSearchFieldProps) => (
  <label
    className={classNames(
      "ui-input",
      "ui-search",
      size === "sm" && "ui-search--sm",
      quiet && "ui-search--quiet",
      disabled && "is-disabled",
      className,
    )}
  >
    <RdIcon name="search" size="sm" />
    <input
      {...input}
      ref={inputRef}
      type="search"
      autoComplete="off"
      disabled={disabled}
      value={value}
      onChange={(event) => onChange(event.target.value)}
    />
  </label>
);
