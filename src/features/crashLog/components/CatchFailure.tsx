import { Component, type ErrorInfo, type ReactNode } from 'react';
import { getCurrentRoute } from '@/navigation/service/navigation';
import type { CrashReport } from '../types';

type Caught = { error: Error; componentStack?: string; focusedRoute?: string; retry: () => void };

type Props = {
  /** Returns the record of the crash, or nothing if it calls `retry` itself. Must not throw. */
  onFailure: (caught: Caught) => CrashReport | undefined;
  fallback: (crash: CrashReport, retry: () => void) => ReactNode;
  /** After a failure, a new value renders the children again. */
  retryOn?: unknown;
  children: ReactNode;
};

type State = { hasError: boolean; focusedRoute?: string; crash?: CrashReport };

const FINE: State = { hasError: false, focusedRoute: undefined, crash: undefined };

/** Shows the fallback if the children fail to render. It is a class because React supports this only in classes. */
export class CatchFailure extends Component<Props, State> {
  override state = FINE;

  // Note the route now: later, the navigation may have been removed together with the children.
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
