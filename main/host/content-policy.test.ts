import { expect, it } from "vitest";
import { buildRendererContentSecurityPolicy } from "./content-policy";

const policy = (isDev: boolean, devServerOrigin: string | null = null) =>
  buildRendererContentSecurityPolicy({ apiBaseUrl: "https://api.test/api/v1", isDev, devServerOrigin }).split("; ");

it("runs only the interface's own scripts once packaged, and talks to the service and to calls", () => {
  expect(policy(false)).toEqual([
    "default-src 'self'",
    "script-src 'self'",
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' data: blob: https:",
    "font-src 'self' data:",
    "connect-src 'self' https://api.test https://*.livekit.cloud wss://*.livekit.cloud wss:",
    "media-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'none'",
    "frame-src https://embed.figma.com https://www.figma.com/embed/",
    "form-action 'self'",
  ]);
});

it("lets a development server in only while it runs", () => {
  expect(policy(true)[5]).toBe(policy(false)[5]);
  expect(policy(true, "http://localhost:5173")[5]).toBe(`${policy(false)[5]} http://localhost:5173 ws: wss:`);
  expect(policy(false, "http://localhost:5173")[5]).toBe(policy(false)[5]);
});

it.each([
  ["http://localhost:4100/api/v1", ["ws://localhost:4100"]],
  ["http://localhost.example/api/v1", []],
  ["https://localhost/api/v1", []],
])("admits plain sockets only to a service on this machine: %s", (apiBaseUrl, sockets) => {
  const sources = buildRendererContentSecurityPolicy({ apiBaseUrl, isDev: false, devServerOrigin: null }).split(/;? /);
  expect(sources.filter((source) => source.startsWith("ws:"))).toEqual(sockets);
});
