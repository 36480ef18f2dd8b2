import type { ReactNode } from "react";
import { BrandLogo } from "../kit/brand-logo";
import { AuthPageLayout } from "./auth-page-layout";
import "./auth-card.css";

interface AuthCardProps {
  title: string;
  subtitle?: string | null;
  /** Shown above the card while another account is being added. */
  wayBack?: ReactNode;
  hideLogo?: boolean;
  children?: ReactNode;
}

/** The card on every page for users who aren't signed in. */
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
