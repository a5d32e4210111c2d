export { LiveCamera as ScanCamera } from "./live-camera";
