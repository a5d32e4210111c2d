export { CreateBusiness as default } from "@/features/shop-start/create-business-screen";
