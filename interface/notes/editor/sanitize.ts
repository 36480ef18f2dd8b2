import { cutText } from "@shared/common/cut-text";
import { parseFigmaUrl } from "@shared/integrations/figma-urls";
import createPurifier from "dompurify";

export const FIGMA_EMBED_URL_ATTR = "data-figma-url";
export const FIGMA_EMBED_NAME_ATTR = "data-figma-name";
export const FIGMA_NAME_MAX = 200;

export const ALIGN_CLASS_PREFIX = "rich-text-align-";
export const MENTION_CLASSES = ["mention-text", "mention-text--clickable"];
export const LINK_ATTRIBUTES = { target: "_blank", rel: "noopener noreferrer" };

const NOTE_HTML_ALLOWED_TAGS = "p br strong em u h1 h2 h3 ul ol li a blockquote span".split(" ");

/** These attributes contain text. Don't check them like addresses: "Checkout: v2" would count as an unknown scheme. */
const TEXT_ATTRS = ["data-label", FIGMA_EMBED_NAME_ATTR];
const MENTION_ATTRS = ["data-mention-id", "data-type", "data-id", "data-mention-suggestion-char"];

/** Other classes could make a text look like a part of the client, such as a dialog. */
const ALLOWED_CLASSES = [`${ALIGN_CLASS_PREFIX}center`, `${ALIGN_CLASS_PREFIX}right`, ...MENTION_CLASSES];

/** Checks for attributes. Each returns the value to keep, or undefined to remove it. */
const CHECKS = new Map<string, (value: string) => string | undefined>([
  [FIGMA_EMBED_URL_ATTR, (url) => parseFigmaUrl(url)?.url],
  [FIGMA_EMBED_NAME_ATTR, (name) => cutText(name, FIGMA_NAME_MAX)],
  [
    "class",
    (names) =>
      names
        .split(/\s+/)
        .filter((name) => ALLOWED_CLASSES.includes(name))
        .join(" ") || undefined,
  ],
]);

// A separate instance, so that these hooks don't affect other users of the library.
const purifier = createPurifier(window);
const PURIFIER_OPTIONS = {
  RETURN_DOM: true as const,
  ALLOWED_TAGS: NOTE_HTML_ALLOWED_TAGS,
  ALLOWED_ATTR: ["href", "target", "rel", "class", FIGMA_EMBED_URL_ATTR, ...TEXT_ATTRS, ...MENTION_ATTRS],
  ADD_URI_SAFE_ATTR: TEXT_ATTRS,
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
};
purifier.addHook("uponSanitizeAttribute", (_element, attribute) => {
  const check = CHECKS.get(attribute.attrName);
  if (check) {
    const kept = check(attribute.attrValue);
    attribute.keepAttr = kept !== undefined;
    attribute.attrValue = kept ?? "";
  }
});
purifier.addHook("afterSanitizeAttributes", (element) => {
  if (element.tagName === "A") {
    for (const [name, value] of Object.entries(LINK_ATTRIBUTES)) {
      element.setAttribute(name, value);
    }
  }
});

const MAX_NESTING = 20;
const NESTABLE = [":is(ul, ol, blockquote)", ":is(strong, em, u, a, span)"];
const NESTED_TOO_DEEP = NESTABLE.map((kind) =>
  Array(MAX_NESTING + 1)
    .fill(kind)
    .join(" "),
).join();

/** Removes the innermost lists and marks, but none of their text. With hundreds of them, the editor stops the window. */
function flatten(body: Element): void {
  for (const element of body.querySelectorAll(NESTED_TOO_DEEP)) {
    while (element.firstChild) {
      element.before(element.firstChild);
    }
    element.remove();
  }
}

const CHUNK = 1000;
const MAX_DEPTH = 400;
const SHORTEST_TAG = "<b>".length;
/** No note of the largest size has as many, even if it is a list of single letters. */
const MAX_ELEMENTS = 60_000;
/** Taking away an element moves all that is in it, so this limits how often something is moved. */
const MAX_SUM_OF_DEPTHS = 3_000_000;
const MAX_ATTRIBUTES = 1000;
/** If marks are closed in the wrong order, the browser moves all that is in them once for each mark. */
const MARKS = "a, b, big, code, em, font, i, nobr, s, small, strike, strong, tt, u";
const MAX_TAGS_IN_MARKS = 1_000_000;
/** With many of these, or with much text or many attributes in one, reading takes the browser minutes. */
const SLOW =
  /<\/?(?:html|body|template|fieldset|form|details|summary|select|option|bdi|audio|video|base)|\bdir(?=\s*=)/gi;

/** Makes these tags and attributes unknown to the browser. In names and addresses, "&#121;" still means "y". */
const disarm = (html: string): string =>
  html.replace(SLOW, (name) => `${name.slice(0, -1)}&#${name.charCodeAt(name.length - 1)};`);

/** All elements that may be open. What is written directly into a table is put before it. */
function findOpen(body: Element | null): Element[] {
  const open: Element[] = [];
  for (let element = body?.lastElementChild; element; element = element.lastElementChild) {
    open.push(element);
    let before = element.tagName === "TABLE" ? element.previousElementSibling : null;
    for (; before; before = before.lastElementChild) {
      open.push(before);
    }
  }
  return open;
}

function sumDepths(node: Node, depth = 0): number {
  let sum = depth;
  for (let child = node.firstChild; child; child = child.nextSibling) {
    sum += sumDepths(child, depth + 1);
  }
  return sum;
}

/**
 * Whether reading the whole text would stop the window for long. That happens with thousands of open elements, with marks
 * that each new paragraph repeats, with hundreds of elements around thousands of lines, and with thousands of attributes.
 */
function isTangled(html: string): boolean {
  const page = document.implementation.createHTMLDocument();
  const elements = page.getElementsByTagName("*");
  let tags = 0;
  page.open();
  for (let end = CHUNK; end - CHUNK < html.length; end += CHUNK) {
    const part = html.slice(end - CHUNK, end);
    page.write(part);
    tags += part.split("<").length;
    const open = findOpen(page.body);
    const isMarked = tags * open.filter((element) => element.matches(MARKS)).length > MAX_TAGS_IN_MARKS;
    const isCrowded = elements.length > Math.min(end / SHORTEST_TAG, MAX_ELEMENTS);
    if (open.length > MAX_DEPTH || isMarked || isCrowded) {
      return true;
    }
  }
  return (
    sumDepths(page) > MAX_SUM_OF_DEPTHS || [...elements].some(({ attributes }) => attributes.length > MAX_ATTRIBUTES)
  );
}

/** Keeps the text and its lines. */
const toPlainParagraphs = (html: string): string =>
  html
    .replace(/<\/?(?:p|br|h[1-3]|ul|ol|li|blockquote)\b[^<>]*>/gi, "\n")
    .replace(/<\/?[a-z][^<>]*>/gi, "")
    .replaceAll("<", "&lt;")
    .split("\n")
    .map((line) => line && `<p>${line}</p>`)
    .join("");

function clean(html: string): string {
  const body = purifier.sanitize(html, PURIFIER_OPTIONS);
  if (!body) {
    return "";
  }
  flatten(body);
  return body.innerHTML;
}

/** Used for all notes, both when loading and when saving them. */
export function sanitizeNoteHtml(html: string): string {
  const content = disarm(html);
  if (!isTangled(content)) {
    const cleaned = clean(content);
    // Without the elements that were removed, the browser may repeat marks for each paragraph.
    if (cleaned === html || !isTangled(cleaned)) {
      return cleaned;
    }
  }
  return clean(toPlainParagraphs(html));
}
