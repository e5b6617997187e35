import { Component, type ReactNode } from 'react';
import { captureException } from '@/platform/system/crashReports';

type BoundaryProps = {
  where: string;
  fallback: ReactNode;
  /** After a failure, a new value renders the children again. */
  resetKey?: string | number | boolean;
  children: ReactNode;
};
type BoundaryState = { failed: boolean; resetKey: BoundaryProps['resetKey'] };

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
