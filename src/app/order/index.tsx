export { OrderProductsScreen as default } from "@/features/sale/products/order-products-screen";
