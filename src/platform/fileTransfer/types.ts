export type SystemDownload = {
  url: string;
  headers: Record<string, string>;
  /** Its folder must exist. Where a file lies there already, the system takes a name beside it. */
  path: string;
  contentType: string;
  /** What the system's notification says. */
  title: string;
  /** In milliseconds; then the download is given up. */
  limit: number;
};

export type FileTransfer = {
  /**
   * Hands a download to the system, which goes on with it when the app is gone. Answers with the finished file, as
   * `fileViewer` takes it. Android alone has it.
   */
  downloadBySystem(download: SystemDownload): Promise<string>;
};
