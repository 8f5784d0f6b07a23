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

export type Transfer = { url: string; headers: Record<string, string>; path: string; signal: AbortSignal };

/** `expected` is 0 or less while the length is not known. */
export type Download = Transfer & { onProgress(received: number, expected: number): void };

/** Both ways answer whatever the status is, and fail when no whole reply came or `signal` gave the transfer up. */
export type FileTransfer = {
  /** Posts the file's bytes as the body. Its type belongs into the headers. */
  upload(transfer: Transfer): Promise<{ status: number; body: string }>;
  /** The file's folder must exist. An error page is saved too, and a failure may leave a part. */
  download(download: Download): Promise<{ status: number; header(name: string): string | undefined }>;
  /**
   * Hands a download to the system, which goes on with it when the app is gone. Answers with the finished file, as
   * `fileViewer` takes it. Android alone has it.
   */
  downloadBySystem(download: SystemDownload): Promise<string>;
};
