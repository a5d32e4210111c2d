/** Not supported in browsers: the caller shares text instead. */
export const sharePicture = async (): Promise<boolean> => false;
