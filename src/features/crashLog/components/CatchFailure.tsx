import { Component, type ErrorInfo, type ReactNode } from 'react';
import { getCurrentRoute } from '@/navigation/service/navigation';
import type { CrashReport } from '../types';

type Caught = { error: Error; componentStack?: string; focusedRoute?: string; retry: () => void };

type Props = {
  /** Answers with the record of the crash, or with nothing when it calls `retry` itself. Must not throw. */
  onFailure: (caught: Caught) => CrashReport | undefined;
  fallback: (crash: CrashReport, retry: () => void) => ReactNode;
  /** A change draws the children again after a failure. */
  retryOn?: unknown;
  children: ReactNode;
};

type State = { hasError: boolean; focusedRoute?: string; crash?: CrashReport };

const FINE: State = { hasError: false, focusedRoute: undefined, crash: undefined };

/** Draws the fallback in place of children that fail. React offers this to classes alone. */
export class CatchFailure extends Component<Props, State> {
  override state = FINE;

  // Afterwards the navigation may be gone together with the children.
  static getDerivedStateFromError = (): State => ({ hasError: true, focusedRoute: getCurrentRoute()?.name });

  retry = () => this.setState(FINE);

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    const { focusedRoute } = this.state;
    const { onFailure } = this.props;
    const { retry } = this;
    this.setState({ crash: onFailure({ error, componentStack: componentStack ?? undefined, focusedRoute, retry }) });
  }

  override componentDidUpdate({ retryOn }: Props) {
    if (this.state.hasError && retryOn !== this.props.retryOn) this.retry();
  }

  override render() {
    const { hasError, crash } = this.state;
    if (!hasError) return this.props.children;
    return crash ? this.props.fallback(crash, this.retry) : null;
  }
}
