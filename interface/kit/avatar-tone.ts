export const AVATAR_TONES = ["c1", "c2", "c3", "c4", "c5", "c6"] as const;

/** "business" is used for the business workspace only, never chosen for an id. */
export type AvatarTone = (typeof AVATAR_TONES)[number] | "business";

/** Always the same tone for the same id. */
export function avatarToneForId(id: string): AvatarTone {
  let hash = 0;
  for (const character of id) {
    hash = (hash * 31 + character.charCodeAt(0)) >>> 0;
  }
  return AVATAR_TONES[hash % AVATAR_TONES.length] ?? "c1";
}

export const avatarToneColor = (tone: AvatarTone): string => `var(--rd-av-${tone.replace(/^c/, "")})`;

/** The initials of the first two words. (A person's are those of the first and the last name.) */
export function teamInitials(name: string): string {
  const [first = [], second] = name
    .trim()
    .split(/\s+/)
    .map((word) => [...word]);
  const letters = second ? [first[0], second[0]] : first.slice(0, 2);
  return letters.join("").toLocaleUpperCase() || "?";
}
