import type { ReactNode } from "react";
import { useLocation } from "react-router";
import { UpdateSidebarNote } from "../app/updates/update-sidebar-note";
import { useTranslation } from "../base/i18n";
import { classNames } from "../kit/class-names";
import { useKeptFocus } from "../kit/dialog/kept-focus";
import { useCustomWindowControls, WindowControls } from "../kit/window-controls";
import "./auth-page-layout.css";

interface AuthPageLayoutProps {
  children?: ReactNode;
  /** Shows a link back to the signed-in account. */
  addAccountMode?: boolean;
}

/** The frame of all pages for users who aren't signed in. */
export function AuthPageLayout({ children, addAccountMode = false }: AuthPageLayoutProps) {
  const { t } = useTranslation();
  const drawsControls = useCustomWindowControls();
  const { pathname } = useLocation();
  useKeptFocus({ page: pathname, findStart: () => null });
  return (
    <div className="auth">
      <section className="auth__bar window-drag" aria-label={t("Window")}>
        {drawsControls && <WindowControls />}
      </section>
      <main className={classNames("auth__page", addAccountMode && "auth__page--add-account")}>
        {children}
        <div className="auth__water" aria-hidden="true">
          <i />
          <i />
          <i />
          <i />
        </div>
      </main>
      <div className="auth__note">
        <UpdateSidebarNote />
      </div>
    </div>
  );
}
