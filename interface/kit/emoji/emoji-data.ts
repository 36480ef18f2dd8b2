import { capitalize } from "@shared/common/capitalize";
import type { EmojiData } from "frimousse";

/** Systems that are still in use show newer emojis as empty boxes. */
const NEWEST_VERSION = 15;

/** Removes variation selectors without effect: the same emoji would otherwise count as two reactions. */
const withoutIdleSelectors = (emoji: string) => emoji.replace(/(\p{Emoji_Presentation})\uFE0F/gu, "$1");

const byTone = (of: (tone: number) => string) => ({
  light: of(1),
  "medium-light": of(2),
  medium: of(3),
  "medium-dark": of(4),
  dark: of(5),
});

/** Part of the client. Without it, the picker would load its data from a server on the internet. */
export async function loadEmojiData(): Promise<EmojiData> {
  const [{ default: entries }, { default: messages }] = await Promise.all([
    import("emojibase-data/en/data.json"),
    import("emojibase-data/en/messages.json"),
  ]);
  const toneKeys = Object.keys(byTone(String));
  return {
    locale: "en",
    categories: messages.groups
      .filter(({ key }) => key !== "component")
      .map(({ order, message }) => ({ index: order, label: capitalize(message) })),
    skinTones: byTone((tone) =>
      capitalize(messages.skinTones.find(({ key }) => key === toneKeys[tone - 1])?.message ?? ""),
    ),
    emojis: entries.flatMap(({ emoji, group, label, version, tags = [], skins }) =>
      group === undefined || version > NEWEST_VERSION
        ? []
        : {
            emoji: withoutIdleSelectors(emoji),
            category: group,
            label: capitalize(label),
            version,
            tags,
            skins:
              skins &&
              byTone((tone) =>
                withoutIdleSelectors(
                  skins.find((skin) => skin.tone === tone && skin.version <= NEWEST_VERSION)?.emoji ?? emoji,
                ),
              ),
          },
    ),
  };
}
