import { type AriaAttributes, Children, cloneElement, isValidElement, type ReactNode, useId } from "react";
import { classNames } from "../class-names";
import { FieldError } from "./field-error";
import "./form-field.css";

interface FormFieldProps {
  label: string;
  /** The control's id, if it sets its own. */
  htmlFor?: string;
  required?: boolean;
  error?: string;
  hint?: string;
  labelAside?: ReactNode;
  /** Exactly one control. */
  children: ReactNode;
}

export function FormField({ label, htmlFor, required = false, error, hint, labelAside, children }: FormFieldProps) {
  const generatedId = useId();
  const fieldId = htmlFor ?? generatedId;
  const { describedBy, hintId, errorId } = buildDescribedByIds(fieldId, { hint, error });
  return (
    <div className={classNames("ui-field", labelAside !== undefined && "ui-field--with-aside")}>
      <label className="ui-field__label" htmlFor={fieldId}>
        {label}
        {required && <span aria-hidden="true"> *</span>}
      </label>
      {enhanceControl(Children.only(children), fieldId, describedBy, Boolean(error))}
      {labelAside !== undefined && <div className="ui-field__aside">{labelAside}</div>}
      {hintId && (
        <p className="ui-field__hint" id={hintId}>
          {hint}
        </p>
      )}
      <FieldError id={errorId}>{error}</FieldError>
    </div>
  );
}

/** An error is shown instead of the hint. */
export function buildDescribedByIds(fieldId: string, { hint, error }: { hint?: string; error?: string }) {
  const errorId = error ? `${fieldId}-error` : undefined;
  const hintId = hint && !error ? `${fieldId}-hint` : undefined;
  return { describedBy: hintId ?? errorId, hintId, errorId };
}

interface ControlProps extends Pick<AriaAttributes, "aria-describedby" | "aria-invalid"> {
  id?: string;
}

export function enhanceControl(
  child: ReactNode,
  fieldId: string,
  describedBy: string | undefined,
  invalid: boolean,
): ReactNode {
  if (!isValidElement<ControlProps>(child)) {
    return child;
  }
  const own = child.props;
  return cloneElement(child, {
    id: own.id ?? fieldId,
    "aria-describedby": classNames(own["aria-describedby"], describedBy) || undefined,
    "aria-invalid": invalid || own["aria-invalid"] || undefined,
  });
}
