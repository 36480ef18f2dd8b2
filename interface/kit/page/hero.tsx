import type { ReactNode } from "react";
import "./hero.css";

/** The head of a page about one item: its icon, its name and a line of text. */
export const Hero = ({ mark, title, children }: { mark: ReactNode; title: string; children: ReactNode }) => (
  <header className="hero">
    {mark}
    <div>
      <h2>{title}</h2>
      <p>{children}</p>
    </div>
  </header>
);
