const MARK =
  "M3.7 4.8 8.6 3.3l.6 1.2a18 18 0 0 1 5.6 0l.6-1.2 4.9 1.5c2.8 4.1 4 8.5 3.6 13.2a19 19 0 0 1-6 3l-1.3-2.2" +
  "a14 14 0 0 1-9.2 0L6.1 21a19 19 0 0 1-6-3C-.3 13.3.9 8.9 3.7 4.8zM8 10.6a2.2 2.4 0 1 0 0 4.8 2.2 2.4 0 0 0 0-4.8z" +
  "m8 0a2.2 2.4 0 1 0 0 4.8 2.2 2.4 0 0 0 0-4.8z";

export const DiscordIcon = ({ size = 16 }: { size?: number }) => (
  <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
    <path d={MARK} fill="#5865f2" fillRule="evenodd" />
  </svg>
);
