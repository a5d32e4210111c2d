/*
 * Stacks the customer screens behind the gate of their folder.
 */
import { GatedStack } from "@/shell/folder-stack";

export default function Layout() {
  return <GatedStack folder="customer" />;
}
