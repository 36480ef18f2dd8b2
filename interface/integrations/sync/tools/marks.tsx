interface MarkProps {
  size?: number;
  className?: string;
}

const frame = ({ size = 16, className }: MarkProps) => ({
  className,
  width: size,
  height: size,
  viewBox: "0 0 24 24",
});

export const NotionIcon = (props: MarkProps) => (
  <svg {...frame(props)} aria-hidden="true" fill="none" stroke="currentColor" strokeWidth={1.75} strokeLinecap="round">
    <rect x="3" y="3" width="18" height="18" rx="4" />
    <path d="M9 16.5v-9l6 9v-9" strokeLinejoin="round" />
  </svg>
);

export const TrelloIcon = (props: MarkProps) => (
  <svg {...frame(props)} aria-hidden="true">
    <rect x="2" y="2" width="20" height="20" rx="4" fill="#0079bf" />
    <path d="M5.5 5.5H11v12.5H5.5zM13 5.5h5.5V13H13z" fill="#ffffff" />
  </svg>
);

export const AsanaIcon = (props: MarkProps) => (
  <svg {...frame(props)} aria-hidden="true" fill="#f06a6a">
    <circle cx="12" cy="7" r="4.5" />
    <circle cx="6.5" cy="16.5" r="4.5" />
    <circle cx="17.5" cy="16.5" r="4.5" />
  </svg>
);
