export { NotBuiltYet as default } from "@/ui/not-built-yet";
