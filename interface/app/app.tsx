import { type ComponentType, createElement, type ReactNode } from "react";
import { HashRouter } from "react-router";
import { AuthProvider } from "../auth/auth-provider";
import { ToastProvider } from "../kit";
import { AppRoutes, preloadPage } from "./routes";
import { ThemeProvider } from "./theme";

type Provider = ComponentType<{ children: ReactNode }>;

/** From the outside in: each may use those above it. */
const PROVIDERS: readonly Provider[] = [
  ThemeProvider,
  ToastProvider,
  ({ children }) => <AuthProvider preloadPage={preloadPage}>{children}</AuthProvider>,
  // As a transition a change of route would render later than the sign-in that it belongs to.
  ({ children }) => <HashRouter useTransitions={false}>{children}</HashRouter>,
];

export const App = () =>
  PROVIDERS.reduceRight<ReactNode>((children, provider) => createElement(provider, null, children), <AppRoutes />);
