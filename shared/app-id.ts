/** The id under which the installers register the client. */
export const APP_ID = "com.tarnivex.desktop";
