import { Component, type ReactNode } from 'react';
import { reportCrash } from '#platform/crashReports.ts';
import { ErrorFallback } from './ErrorFallback.tsx';

/** Error boundary that limits a rendering error to the screen, dialog or sheet in which it occurs. */
export class ErrorBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    reportCrash(error);
  }

  override render() {
    if (this.state.hasFailed) return <ErrorFallback onRetry={() => this.setState({ hasFailed: false })} />;
    return this.props.children;
  }
}
