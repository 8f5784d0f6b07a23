export type FileViewer = {
  /**
   * Opens a file in the system's own viewer for its type; for an Android package that is the installer. `file` is a
   * path or an address from `fileTransfer`. Fails when the system has no viewer for it.
   */
  open(file: string, contentType: string): Promise<void>;
};
