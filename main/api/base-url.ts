import { app } from "electron";

/** Set at build time. A packaged client takes no address from its environment. */
declare const COMPILED_API_BASE_URL: string;

/** Ends with the API's version path, without a slash. */
export function getApiBaseUrl(): string {
  const setting = app.isPackaged ? COMPILED_API_BASE_URL : process.env.TARNIVEX_API_BASE_URL;
  const address = setting?.trim() ?? "";
  if (!address) {
    throw new Error(
      app.isPackaged
        ? "This build has no API base URL. Build it again with TARNIVEX_API_BASE_URL set."
        : "TARNIVEX_API_BASE_URL is not set. Set it to the service's API address, or start the client with npm start.",
    );
  }
  return address.replace(/\/$/, "");
}
