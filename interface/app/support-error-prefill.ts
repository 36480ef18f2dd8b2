import { parseJson } from "@shared/common/parse-json";
import { fieldsOf } from "@shared/common/read-field";

const STORAGE_KEY = "tarnivex:support-error-prefill";

export const INCIDENT_TEXT_MAX = 500;

export interface SupportIncident {
  errorMessage: string;
  viewPath?: string;
  occurredAt?: string;
}

/** The initial values of the ticket form after an error. */
export interface SupportErrorPrefill {
  subject: string;
  body: string;
  attachLog: boolean;
  incident?: SupportIncident;
}

const incidentText = (value: unknown) =>
  typeof value === "string" ? value.trim().slice(0, INCIDENT_TEXT_MAX) || undefined : undefined;

export function parseIncident(value: unknown): SupportIncident | undefined {
  const { occurredAt, ...fields } = fieldsOf(value);
  const errorMessage = incidentText(fields.errorMessage);
  const viewPath = incidentText(fields.viewPath);
  return errorMessage === undefined
    ? undefined
    : { errorMessage, ...(viewPath && { viewPath }), ...(typeof occurredAt === "string" && { occurredAt }) };
}

export function parseSupportErrorPrefill(raw: string): SupportErrorPrefill | null {
  const { subject, body, attachLog, incident } = fieldsOf(parseJson(raw));
  const parsed = parseIncident(incident);
  return typeof subject === "string" && typeof body === "string"
    ? { subject, body, attachLog: attachLog === true, ...(parsed && { incident: parsed }) }
    : null;
}

/** Survives a reload of the page, but not closing the window. */
export function storeSupportErrorPrefill(prefill: SupportErrorPrefill): void {
  try {
    sessionStorage.setItem(STORAGE_KEY, JSON.stringify(prefill));
  } catch {
    // The form then starts empty.
  }
}

/** Returns the stored values and deletes them, so that they are used once. */
export function consumeSupportErrorPrefill(): SupportErrorPrefill | null {
  const raw = sessionStorage.getItem(STORAGE_KEY);
  sessionStorage.removeItem(STORAGE_KEY);
  return raw === null ? null : parseSupportErrorPrefill(raw);
}
