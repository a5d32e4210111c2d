export { FolderStack as default } from "@/shell/folder-stack";
