import { msg } from "@shared/i18n/msg";
import { Component, type ErrorInfo, type MouseEvent, type ReactNode } from "react";
import { useTranslation } from "../base/i18n";
import { Button } from "../kit/button";
import { ButtonLink } from "../kit/button-link";
import { classNames } from "../kit/class-names";
import { useCustomWindowControls, WindowControls } from "../kit/window-controls";
import { dismissBootSplash } from "./boot-splash";
import { resolveRendererRoutePath } from "./launch-path";
import { INCIDENT_TEXT_MAX, storeSupportErrorPrefill } from "./support-error-prefill";
import { resolveSupportHref } from "./support-links";
import "../kit/states/empty-state.css";
import "./error-boundary.css";

interface ErrorBoundaryProps {
  children: ReactNode;
  fallbackTitle?: string;
  /** Set for the whole window. The error page then includes the window's own buttons. */
  fillsWindow?: boolean;
  onError?: () => void;
}

interface ErrorBoundaryState {
  hasError: boolean;
  errorMessage: string | null;
}

/** Shows an error page if rendering has failed below it. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { hasError: false, errorMessage: null };

  static getDerivedStateFromError(error: unknown): ErrorBoundaryState {
    return { hasError: true, errorMessage: error instanceof Error ? error.message : null };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    console.error("Renderer error boundary caught:", error, componentStack);
    window.diagnostics?.logRendererError(error.message, componentStack ?? error.stack).catch(() => {});
    // The error may have happened during the start. Nothing else would remove the splash then.
    void dismissBootSplash();
    this.props.onError?.();
  }

  override render() {
    const { hasError, errorMessage } = this.state;
    return hasError ? (
      <ErrorScreen
        title={this.props.fallbackTitle}
        fillsWindow={this.props.fillsWindow}
        errorMessage={errorMessage}
        onReload={() => {
          this.setState({ hasError: false, errorMessage: null });
          location.reload();
        }}
      />
    ) : (
      this.props.children
    );
  }
}

interface ErrorScreenProps {
  title?: string | undefined;
  fillsWindow?: boolean | undefined;
  errorMessage: string | null;
  onReload: () => void;
}

const REPORT_ADDRESS = `#${resolveSupportHref({ category: "bugs", create: true, attachLog: true })}`;

function ErrorScreen(props: ErrorScreenProps) {
  const { title = msg("This view couldn't load."), fillsWindow = false, errorMessage, onReload } = props;
  const { t } = useTranslation();
  const drawsControls = useCustomWindowControls();

  function report(event: MouseEvent) {
    event.preventDefault();
    storeSupportErrorPrefill({
      subject: t("App error while using Tarnivex"),
      body: "",
      attachLog: true,
      incident: {
        errorMessage: (errorMessage || "Unexpected renderer error").slice(0, INCIDENT_TEXT_MAX),
        viewPath: resolveRendererRoutePath(),
        occurredAt: new Date().toISOString(),
      },
    });
    // The router may have failed too, so the page is reloaded at this address.
    location.hash = REPORT_ADDRESS;
    location.reload();
  }

  return (
    <div className={classNames("error-screen", fillsWindow && "error-screen--window")}>
      {fillsWindow && <div className="error-screen__bar window-drag">{drawsControls && <WindowControls />}</div>}
      <div className="ui-empty ui-empty--error" role="alert">
        <h2 className="ui-empty__title">{t(title)}</h2>
        <p className="ui-empty__hint">{t("The app hit an unexpected error. Reloading usually fixes it.")}</p>
        <div className="ui-empty__actions">
          <Button variant="primary" onClick={onReload}>
            {t("Reload")}
          </Button>
          <ButtonLink href={REPORT_ADDRESS} onClick={report}>
            {t("Report this issue")}
          </ButtonLink>
        </div>
      </div>
    </div>
  );
}
