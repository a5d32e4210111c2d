import { Component, type ErrorInfo, type ReactNode } from "react";

/** If a card throws while it renders, only this card disappears. */
export class CardErrorBoundary extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  componentDidCatch({ name, message }: Error, { componentStack }: ErrorInfo) {
    console.error("Card rendering error caught by boundary:", name, message, componentStack);
  }

  render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
