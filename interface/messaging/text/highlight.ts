import DOMPurify from "dompurify";
import hljs from "highlight.js/lib/common";
import { createElement, Fragment, type ReactNode } from "react";
import type { HighlightedCode } from "./code-block";

const DETECTION_SAMPLE_LENGTH = 500;

/** Works in small steps while the window is idle. Rejects when aborted. */
export async function highlightCodeBlock(code: string, tag: string, signal: AbortSignal): Promise<HighlightedCode> {
  const language = tag || (await detectLanguage(code.slice(0, DETECTION_SAMPLE_LENGTH), signal));
  if (!language || !hljs.getLanguage(language)) {
    return { label: tag || "text", content: code };
  }
  await whenIdle(signal);
  const markup = DOMPurify.sanitize(hljs.highlight(code, { language, ignoreIllegals: true }).value, {
    ALLOWED_TAGS: ["span"],
    ALLOWED_ATTR: ["class"],
    RETURN_DOM_FRAGMENT: true,
  });
  return { label: language, content: markup ? createElement(Fragment, null, ...toElements(markup)) : code };
}

/** Tries one language at a time, because each has to compile its grammar on first use. */
async function detectLanguage(sample: string, signal: AbortSignal): Promise<string | undefined> {
  let best = hljs.highlightAuto(sample, []);
  for (const language of hljs.listLanguages()) {
    await whenIdle(signal);
    const tried = hljs.highlightAuto(sample, [language]);
    best = tried.relevance > best.relevance ? tried : best;
  }
  return best.language;
}

async function whenIdle(signal: AbortSignal): Promise<void> {
  await new Promise((resolve) => requestIdleCallback(resolve));
  signal.throwIfAborted();
}

const toElements = ({ childNodes }: Node): ReactNode[] =>
  [...childNodes].map((node) =>
    node instanceof Element
      ? createElement("span", { className: node.className }, ...toElements(node))
      : node.textContent,
  );
