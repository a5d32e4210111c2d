export { EditTerminalScreen as default } from "@/features/bank-terminals/editor/edit-terminal-screen";
