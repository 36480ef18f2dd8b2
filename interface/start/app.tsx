import { HashRouter } from "react-router";
import { AccessibilitySettingsRootProvider } from "../app/accessibility";
import { ErrorBoundary } from "../app/error-boundary";
import { ThemeProvider } from "../app/theme";
import { AuthProvider } from "../auth/auth-provider";
import { LanguageRootProvider } from "../base/language";
import { type Provider, withProviders } from "../base/provided";
import { ToastProvider } from "../kit";
import { AppUpdateChrome } from "./app-update-chrome";
import { AppRoutes, preloadPage } from "./routes";

const warmCaches = () => import("../shell/warm-boot-caches").then(({ warmBootCaches }) => warmBootCaches());

/** From the outside in: each may use those above it. */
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
  // As a transition a change of route would render later than the sign-in that it belongs to.
  ({ children }) => <HashRouter useTransitions={false}>{children}</HashRouter>,
];

export const App = () => withProviders(PROVIDERS, <AppRoutes />);
