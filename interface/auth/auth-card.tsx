import type { ReactNode } from "react";
import { BrandLogo } from "../kit";
import { AuthPageLayout } from "./auth-page-layout";
import "./auth-card.css";

interface AuthCardProps {
  title: string;
  subtitle?: string | null;
  /** Above the card, in the add-account flow. */
  wayBack?: ReactNode;
  hideLogo?: boolean;
  children?: ReactNode;
}

/** Every page outside the signed-in window is one card. */
export const AuthCard = ({ title, subtitle, wayBack, hideLogo = false, children }: AuthCardProps) => (
  <AuthPageLayout addAccountMode={Boolean(wayBack)}>
    {wayBack}
    <div className="auth__card">
      {!hideLogo && <BrandLogo />}
      <h1>{title}</h1>
      {subtitle && <p className="auth__sub">{subtitle}</p>}
      {children && <div className="auth__content">{children}</div>}
    </div>
  </AuthPageLayout>
);
