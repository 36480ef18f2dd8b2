/** What the installers register the client as. */
export const APP_ID = "com.tarnivex.desktop";
