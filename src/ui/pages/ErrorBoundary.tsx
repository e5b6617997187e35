import { Component, type ReactNode } from 'react';
import { captureException } from '@/platform/system/crashReports';

type BoundaryProps = {
  /** Names the place in crash reports. */
  where: string;
  fallback: ReactNode;
  /** A new value draws the children again after a failure. */
  resetKey?: string | number | boolean;
  children: ReactNode;
};
type BoundaryState = { failed: boolean; resetKey: BoundaryProps['resetKey'] };

/** Shows the fallback in place of children that can't be drawn, so that the rest of the page stays usable. */
export class ErrorBoundary extends Component<BoundaryProps, BoundaryState> {
  static getDerivedStateFromError = () => ({ failed: true });
  static getDerivedStateFromProps = ({ resetKey }: BoundaryProps, state: BoundaryState) =>
    resetKey === state.resetKey ? null : { failed: false, resetKey };
  override state: BoundaryState = { failed: false, resetKey: this.props.resetKey };

  override componentDidCatch(error: unknown) {
    captureException(error, { where: this.props.where });
  }

  override render() {
    return this.state.failed ? this.props.fallback : this.props.children;
  }
}
