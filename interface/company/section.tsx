import type { ReactNode } from "react";
import { SectionHead } from "../kit/page/section-head";
import { StateHeadingContext } from "../kit/states/state-title";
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
    <StateHeadingContext value="h3">{children}</StateHeadingContext>
  </section>
);
