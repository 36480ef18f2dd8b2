// Scripts and styles that the client adds to the passkey page in its own window.

export const ABORT_WEBAUTHN_SCRIPT = "globalThis.__tarnivexWebAuthnAbort?.abort()";

/** Asks for a passkey on a page that can't do it itself, and returns the result in the form of the service's page. */
export const buildWebAuthnAuthenticateInjectScript = (options: Record<string, unknown>): string => `(async () => {
  const { signal } = (globalThis.__tarnivexWebAuthnAbort ??= new AbortController());
  try {
    const publicKey = PublicKeyCredential.parseRequestOptionsFromJSON(${JSON.stringify(options)});
    const credential = await navigator.credentials.get({ publicKey, signal });
    return { ok: true, credential: credential.toJSON() };
  } catch (failure) {
    return { ok: false, message: failure.name === "NotAllowedError" ? failure.name : failure.message };
  }
})()`;

/** Matches elements by their roles and states, because the service's page has no class names for this. */
export const WEBAUTHN_BRIDGE_WINDOW_CSS = `
  :root { color-scheme: dark; }
  body {
    box-sizing: border-box;
    min-height: 100vh;
    margin: 0;
    padding: 24px;
    background: #15191b;
    color: #e8ecee;
    font: 13px/1.5 system-ui, sans-serif;
  }
  h1 { margin: 0 0 4px; font-size: 17px; font-weight: 600; }
  [role="status"] { margin: 0 0 20px; color: #b3bdc2; }
  ol { display: grid; gap: 6px; margin: 0; padding: 0; list-style: none; counter-reset: step; }
  li { display: flex; align-items: center; gap: 12px; padding: 8px; border-radius: 7px; color: #96a1a7; }
  li::before {
    display: grid;
    flex: none;
    place-items: center;
    width: 22px;
    height: 22px;
    border-radius: 999px;
    background: #2a3135;
    font-size: 12px;
    counter-increment: step;
    content: counter(step);
  }
  li[aria-current="step"] { background: #1e2427; color: #e8ecee; }
  li[aria-current="step"]::before { background: #2f6bea; color: #ffffff; }
  li[data-state="done"] { color: #b3bdc2; }
  li[data-state="done"]::before { content: "\\2713"; }
  small { display: block; margin-top: 20px; color: #96a1a7; font-size: 12px; }
  [role="alert"] { margin: 12px 0 0; color: #ff9d9b; }
`;
