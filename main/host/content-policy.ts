import { isLoopbackUrl } from "@shared/common/loopback";
import { normalizeApiOrigin } from "@shared/links/api-origin";
import { FIGMA_FRAME_SOURCES } from "@shared/productivity/task-links";

/** The servers for sound and video in voice channels and calls. */
const PRODUCTION_CONNECT_SOURCES = ["https://*.livekit.cloud", "wss://*.livekit.cloud", "wss:"];

export interface ContentPolicyInput {
  apiBaseUrl: string;
  isDev: boolean;
  devServerOrigin: string | null;
}

export function buildRendererContentSecurityPolicy({ apiBaseUrl, isDev, devServerOrigin }: ContentPolicyInput): string {
  const devServer = isDev && devServerOrigin ? [devServerOrigin, "ws:", "wss:"] : [];
  const apiOrigin = normalizeApiOrigin(apiBaseUrl);
  // A local service runs its media server on its own port and without a certificate.
  const localMedia =
    apiOrigin.startsWith("http:") && isLoopbackUrl(apiOrigin) ? [apiOrigin.replace("http:", "ws:")] : [];
  const directives: Record<string, string[]> = {
    "default-src": ["'self'"],
    "script-src": ["'self'", ...(isDev ? ["'unsafe-inline'", "'unsafe-eval'"] : [])],
    "style-src": ["'self'", "'unsafe-inline'"],
    "img-src": ["'self'", "data:", "blob:", "https:"],
    "font-src": ["'self'", "data:"],
    "connect-src": ["'self'", apiOrigin, ...localMedia, ...PRODUCTION_CONNECT_SOURCES, ...devServer],
    "media-src": ["'self'", "blob:"],
    "object-src": ["'none'"],
    "base-uri": ["'none'"],
    "frame-src": FIGMA_FRAME_SOURCES,
    "form-action": ["'self'"],
  };
  return Object.entries(directives)
    .map(([name, sources]) => `${name} ${sources.join(" ")}`)
    .join("; ");
}
