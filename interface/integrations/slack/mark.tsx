/** One of the four arms of the logo. The others are rotated copies. */
const ARM = "M25.8 77.6a12.9 12.9 0 1 1-12.9-12.9h12.9zM32.3 77.6a12.9 12.9 0 0 1 25.8 0v32.3a12.9 12.9 0 0 1-25.8 0z";
const COLORS = ["#e01e5a", "#36c5f0", "#2eb67d", "#ecb22e"];

export const SlackIcon = ({ size = 16, className }: { size?: number; className?: string }) => (
  <svg className={className} width={size} height={size} viewBox="0 0 122.8 122.8" aria-hidden="true">
    {COLORS.map((color, turns) => (
      <path key={color} d={ARM} fill={color} transform={`rotate(${turns * 90} 61.4 61.4)`} />
    ))}
  </svg>
);
