import { useTranslation } from "../base/i18n";
import { classNames } from "./class-names";
import logo from "./logo.svg";
import "./brand-logo.css";

export function BrandLogo({ className }: { className?: string }) {
  const { t } = useTranslation();
  return (
    <div className={classNames("brand-mark", className)}>
      <img className="brand-mark__icon" src={logo} alt={t("Tarnivex")} />
    </div>
  );
}
