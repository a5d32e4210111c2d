export { WorkBasketPage as default } from "@/features/home/samples/work-basket-page";
