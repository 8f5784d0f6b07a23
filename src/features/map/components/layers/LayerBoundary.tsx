import { Component, type ReactNode } from 'react';

type Props = { fallback?: ReactNode; onError: (failure: Error) => void; children: ReactNode };

/** Layers that the server has styled may throw on a phone; the map goes on without them. A new key tries again. */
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
