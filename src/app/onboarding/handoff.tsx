export { HandoffScreen as default } from "@/features/shop-start/handoff/handoff-screen";
