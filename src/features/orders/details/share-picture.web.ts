/** A browser has no share sheet for files. */
export const sharePicture = async (): Promise<boolean> => false;
