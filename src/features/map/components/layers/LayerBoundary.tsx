import { Component, type ReactNode } from 'react';

type Props = { fallback?: ReactNode; onError: (failure: Error) => void; children: ReactNode };

/**
 * Keeps the map running if a layer that the server has styled throws an error on a phone. With a new `key` it tries
 * again.
 */
export class LayerBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(failure: Error) {
    this.props.onError(failure);
  }

  override render() {
    return this.state.hasFailed ? this.props.fallback : this.props.children;
  }
}
