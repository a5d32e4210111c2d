/*
 * Puts the bank terminal screens behind a route gate, built once for all renders.
 */
import { TerminalLayout } from "@/features/bank-terminals/terminal-layout";
import { routeGate } from "@/shell/route-gate";

const gate = routeGate("bank-terminals");

export default function Layout() {
  return <TerminalLayout screenLayout={gate} />;
}
