import { cutText } from "@shared/common/cut-text";
import { figmaKindLabel, figmaShortKey } from "@shared/integrations/figma";
import { type ParsedFigmaUrl, parseFigmaUrl } from "@shared/integrations/figma-urls";
import { createClientId } from "@shared/productivity/client-id";
import { Node } from "@tiptap/core";
import type { Attrs } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";
import { t } from "../../base/i18n";
import { FIGMA_MARK_PATHS } from "../../integrations/figma/mark";
import { FIGMA_EMBED_NAME_ATTR, FIGMA_EMBED_URL_ATTR, FIGMA_NAME_MAX } from "./sanitize";

const FIGMA_EMBED_NODE_NAME = "figmaEmbed";
const FIGMA_EMBED_TYPE = "figma-embed";
const FIGMA_EMBED_SELECTOR = `span[data-type="${FIGMA_EMBED_TYPE}"]`;

const defaultFigmaEmbedName = ({ kind, fileKey }: ParsedFigmaUrl) =>
  `${figmaKindLabel(kind)} ${figmaShortKey(fileKey)}`;

const readFigmaLink = (element: Element) => parseFigmaUrl(element.getAttribute(FIGMA_EMBED_URL_ATTR) ?? "");

function readFigmaEmbedAttrs(element: HTMLElement) {
  const link = readFigmaLink(element);
  const name = (element.getAttribute(FIGMA_EMBED_NAME_ATTR) ?? element.textContent).trim();
  return link ? { url: link.url, name: name || defaultFigmaEmbedName(link) } : false;
}

const storedAttributes = ({ url, name }: Attrs) => ({
  "data-type": FIGMA_EMBED_TYPE,
  [FIGMA_EMBED_URL_ATTR]: url,
  [FIGMA_EMBED_NAME_ATTR]: name,
});

const unwritten = (initial: string | null) => ({ default: initial, rendered: false, parseHTML: () => null });

/** A Figma file, shown as a chip in the text. `pending` identifies the request that loads its name. */
export const FigmaEmbedNode = Node.create({
  name: FIGMA_EMBED_NODE_NAME,
  group: "inline",
  inline: true,
  atom: true,
  selectable: true,
  draggable: false,
  addAttributes: () => ({
    url: unwritten(""),
    name: unwritten(""),
    pending: { ...unwritten(null), keepOnSplit: false },
  }),
  parseHTML: () => [{ tag: FIGMA_EMBED_SELECTOR, getAttrs: readFigmaEmbedAttrs }],
  renderHTML: ({ node }) => ["span", storedAttributes(node.attrs), node.attrs.name],
  renderText: ({ node }) => node.attrs.url,
  addNodeView:
    () =>
    ({ node }) => {
      const { chip, draw } = createFigmaChipElement();
      draw(node.attrs);
      return {
        dom: chip,
        update(next) {
          if (next.type === node.type) {
            draw(next.attrs);
          }
          return next.type === node.type;
        },
      };
    },
});

function withAttributes<Made extends Element>(element: Made, attributes: Record<string, string>): Made {
  for (const [name, value] of Object.entries(attributes)) {
    element.setAttribute(name, value);
  }
  return element;
}

function createFigmaChipElement() {
  const shape = (tag: string, attributes: Record<string, string>) =>
    withAttributes(document.createElementNS("http://www.w3.org/2000/svg", tag), attributes);
  const mark = shape("svg", { width: "9", height: "14", viewBox: "0 0 38 57", "aria-hidden": "true" });
  mark.append(...FIGMA_MARK_PATHS.map((path) => shape("path", path)));
  const name = withAttributes(document.createElement("span"), { class: "clip" });
  const chip = withAttributes(document.createElement("span"), { class: "figma-embed", role: "link" });
  chip.append(mark, name);
  return {
    chip,
    draw(attrs: Attrs) {
      const label = t("Open {{name}} in Figma", { name: attrs.name });
      withAttributes(chip, { ...storedAttributes(attrs), "aria-label": label });
      chip.classList.toggle("figma-embed--pending", attrs.pending !== null);
      name.textContent = attrs.name;
    },
  };
}

export function resolveFigmaEmbedClickTarget(target: Element): string | undefined {
  const chip = target.closest(FIGMA_EMBED_SELECTOR);
  return chip ? readFigmaLink(chip)?.url : undefined;
}

const parseFigmaPasteText = (text: string) =>
  /^https?:\/\/\S+$/i.test(text.trim()) ? parseFigmaUrl(text.trim()) : null;

/** Inserts a chip if the pasted text is just the address of a Figma file. */
export function handleFigmaEmbedPaste(view: EditorView, event: ClipboardEvent): boolean {
  const link = parseFigmaPasteText(event.clipboardData?.getData("text/plain") ?? "");
  const type = view.state.schema.nodes[FIGMA_EMBED_NODE_NAME];
  if (!link || !type) {
    return false;
  }
  const pending = `figma-pending-${createClientId()}`;
  const chip = type.create({ url: link.url, name: defaultFigmaEmbedName(link), pending });
  view.dispatch(view.state.tr.replaceSelectionWith(chip, false).insertText(" ").scrollIntoView());
  window.figma.resolve(link.url).then(
    (item) => upgradeEmbed(view, pending, item),
    () => downgradeToLink(view, pending),
  );
  return true;
}

/**
 * Updates the chip that belongs to a request. Its position may have changed. The update can't be undone by the user.
 */
function settleEmbed(view: EditorView, token: string, change: (at: number, attrs: Attrs) => Transaction) {
  let settling: Transaction | undefined;
  if (!view.isDestroyed) {
    view.state.doc.descendants(({ attrs }, at) => {
      settling ??= attrs.pending === token ? change(at, attrs) : undefined;
    });
  }
  if (settling) {
    view.dispatch(settling.setMeta("addToHistory", false));
  }
}

const upgradeEmbed = (view: EditorView, token: string, item: { name: string; url: string }) =>
  settleEmbed(view, token, (at, { name, url }) =>
    view.state.tr
      .setNodeAttribute(at, "name", cutText(item.name.trim(), FIGMA_NAME_MAX) || name)
      .setNodeAttribute(at, "url", parseFigmaUrl(item.url)?.url ?? url)
      .setNodeAttribute(at, "pending", null),
  );

const downgradeToLink = (view: EditorView, token: string) =>
  settleEmbed(view, token, (at, { url }) => {
    const { tr, schema } = view.state;
    return tr.replaceWith(at, at + 1, schema.text(url, [schema.mark("link", { href: url })]));
  });
