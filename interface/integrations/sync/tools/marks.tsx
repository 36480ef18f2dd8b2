import type { ReactNode } from "react";

interface MarkProps {
  size?: number;
  className?: string;
}

const Outline = ({ size = 16, className, children }: MarkProps & { children: ReactNode }) => (
  <svg
    className={className}
    width={size}
    height={size}
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth={1.75}
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    {children}
  </svg>
);

export const NotionIcon = (props: MarkProps) => (
  <Outline {...props}>
    <rect x="3" y="3" width="18" height="18" rx="4" />
    <path d="M9 16.5v-9l6 9v-9" />
  </Outline>
);

export const TrelloIcon = (props: MarkProps) => (
  <Outline {...props}>
    <rect x="3" y="3" width="18" height="18" rx="4" />
    <path d="M8.5 7.5v9M15.5 7.5v5" />
  </Outline>
);

export const AsanaIcon = (props: MarkProps) => (
  <Outline {...props}>
    <circle cx="12" cy="7.5" r="3.75" />
    <circle cx="6.75" cy="16.5" r="3.75" />
    <circle cx="17.25" cy="16.5" r="3.75" />
  </Outline>
);
