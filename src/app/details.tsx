export { Details as default } from "@/features/home/samples/details";
