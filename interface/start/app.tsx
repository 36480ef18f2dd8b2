import { HashRouter } from "react-router";
import { AccessibilitySettingsRootProvider } from "../app/accessibility";
import { ErrorBoundary } from "../app/error-boundary";
import { ThemeProvider } from "../app/theme";
import { AuthProvider } from "../auth/auth-provider";
import { LanguageRootProvider } from "../base/language";
import { type Provider, withProviders } from "../base/provided";
import { Announcer } from "../kit/announcer";
import { ToastProvider } from "../kit/toasts/toast-provider";
import { AppUpdateChrome } from "./app-update-chrome";
import { AppRoutes, preloadPage } from "./routes";

const warmCaches = () => import("../shell/warm-boot-caches").then(({ warmBootCaches }) => warmBootCaches());

/** The outermost provider comes first, and each can use those before it. */
const PROVIDERS: readonly Provider[] = [
  ThemeProvider,
  LanguageRootProvider,
  AccessibilitySettingsRootProvider,
  ({ children }) => <ErrorBoundary fillsWindow>{children}</ErrorBoundary>,
  ToastProvider,
  ({ children }) => (
    <AuthProvider preloadPage={preloadPage} warmCaches={warmCaches}>
      {children}
    </AuthProvider>
  ),
  AppUpdateChrome,
  // With transitions, a page would appear later than the session it belongs to.
  ({ children }) => <HashRouter useTransitions={false}>{children}</HashRouter>,
];

export const App = () =>
  withProviders(
    PROVIDERS,
    <>
      <AppRoutes />
      <Announcer />
    </>,
  );
