import { fileURLToPath } from "node:url";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vitest/config";

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

export default defineConfig({
  root: at("interface"),
  base: "./",
  plugins: [react()],
  define: { COMPILED_WEB_BASE_URL: JSON.stringify(process.env.TARNIVEX_WEB_BASE_URL ?? "") },
  resolve: { alias: { "@shared": at("shared") } },
  build: { target: "chrome140", emptyOutDir: true, modulePreload: { polyfill: false } },
  test: {
    root: at("."),
    include: ["{shared,main,bridge,interface,desktop-shell,local-service}/**/*.test.{ts,tsx}"],
    alias: { electron: at("desktop-shell/electron.ts") },
  },
});
