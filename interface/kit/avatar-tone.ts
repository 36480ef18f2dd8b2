export const AVATAR_TONES = ["c1", "c2", "c3", "c4", "c5", "c6"] as const;

/** "business" belongs to the life context of that name; no id leads to it. */
export type AvatarTone = (typeof AVATAR_TONES)[number] | "business";

/** A person or a team has the same tone on every screen. */
export function avatarToneForId(id: string): AvatarTone {
  let hash = 0;
  for (const character of id) {
    hash = (hash * 31 + character.charCodeAt(0)) >>> 0;
  }
  return AVATAR_TONES[hash % AVATAR_TONES.length] ?? "c1";
}

export const avatarToneColor = (tone: AvatarTone): string => `var(--rd-av-${tone.replace(/^c/, "")})`;

/** Of the first two words, where a person's are of the first and the last. */
export function teamInitials(name: string): string {
  const [first = [], second] = name
    .trim()
    .split(/\s+/)
    .map((word) => [...word]);
  const letters = second ? [first[0], second[0]] : first.slice(0, 2);
  return letters.join("").toLocaleUpperCase() || "?";
}
