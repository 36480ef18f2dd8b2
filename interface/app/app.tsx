import { HashRouter } from "react-router";
import { AuthProvider } from "../auth/auth-provider";
import { LanguageRootProvider } from "../base/language";
import { type Provider, withProviders } from "../base/provided";
import { ToastProvider } from "../kit";
import { AccessibilitySettingsRootProvider } from "./accessibility";
import { ErrorBoundary } from "./error-boundary";
import { AppRoutes, preloadPage } from "./routes";
import { ThemeProvider } from "./theme";
import { AppUpdateChrome } from "./updates/app-update-chrome";

/** From the outside in: each may use those above it. */
const PROVIDERS: readonly Provider[] = [
  ThemeProvider,
  LanguageRootProvider,
  AccessibilitySettingsRootProvider,
  ({ children }) => <ErrorBoundary fillsWindow>{children}</ErrorBoundary>,
  ToastProvider,
  ({ children }) => <AuthProvider preloadPage={preloadPage}>{children}</AuthProvider>,
  AppUpdateChrome,
  // As a transition a change of route would render later than the sign-in that it belongs to.
  ({ children }) => <HashRouter useTransitions={false}>{children}</HashRouter>,
];

export const App = () => withProviders(PROVIDERS, <AppRoutes />);
