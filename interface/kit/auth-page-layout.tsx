import type { ReactNode } from "react";
import { useTranslation } from "../app/i18n";
import { useCustomWindowControls, WindowControls } from "./window-controls";
import "./auth-page-layout.css";

/** The frame of every page that stands outside the signed-in window. */
export function AuthPageLayout({ children }: { children?: ReactNode }) {
  const { t } = useTranslation();
  const drawsControls = useCustomWindowControls();
  return (
    <div className="auth">
      <section className="auth__bar window-drag" aria-label={t("Window")}>
        {drawsControls && <WindowControls />}
      </section>
      <main className="auth__page">
        {children}
        <div className="auth__water" aria-hidden="true">
          <i />
          <i />
          <i />
          <i />
        </div>
      </main>
    </div>
  );
}
