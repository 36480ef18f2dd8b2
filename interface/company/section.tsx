import type { ReactNode } from "react";
import { SectionHead } from "../kit/page/section-head";
import "./section.css";

export const CompanySection = ({
  title,
  action,
  children,
}: {
  title: string;
  action?: ReactNode;
  children: ReactNode;
}) => (
  <section className="company-section" aria-label={title}>
    <header>
      <SectionHead title={title} />
      {action}
    </header>
    {children}
  </section>
);
