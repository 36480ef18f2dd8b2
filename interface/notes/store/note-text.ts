import { msg } from "@shared/i18n/msg";
import { stripTags } from "../../base/strip-tags";
import type { NoteTexts } from "./texts";

/** Also stored as the title of a note, in English. */
export const UNTITLED_NOTE = msg("Untitled note");
export const EMPTY_BODY = "<p></p>";

/** The character references that the editor writes. Others are decoded by the parser. */
const COMMON_REFERENCES = new Map(Object.entries({ "&amp;": "&", "&lt;": "<", "&gt;": ">", "&nbsp;": " " }));

const decodeReference = (reference: string) =>
  COMMON_REFERENCES.get(reference) ?? new DOMParser().parseFromString(`<p>${reference}`, "text/html").body.textContent;

export const stripHtml = (html: string): string =>
  stripTags(html, " ")
    .replace(/&#?\w+;/g, decodeReference)
    .replace(/\s{2,}|[^\S ]/g, " ")
    .trim();

export function isEmptyUntitledNote({ title, bodyHtml }: NoteTexts): boolean {
  return ["", UNTITLED_NOTE].includes(title.trim()) && stripHtml(bodyHtml) === "";
}
