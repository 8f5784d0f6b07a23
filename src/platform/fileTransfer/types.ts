export type SystemDownload = {
  url: string;
  headers: Record<string, string>;
  /** The file's path; its folder must exist. If there is a file already, the system changes the name. */
  path: string;
  contentType: string;
  /** The title of the system's notification. */
  title: string;
  /** Milliseconds after which the download is given up. */
  limit: number;
};

export type Transfer = { url: string; headers: Record<string, string>; path: string; signal: AbortSignal };

/** `expected` is 0 or less while the length is not known. */
export type Download = Transfer & { onProgress(received: number, expected: number): void };

/**
 * Transfers with the app's own requests answer for every status. They fail if no complete reply comes or `signal`
 * aborts them.
 */
export type FileTransfer = {
  /** Posts the file's bytes as the body. Name the content type in the headers. */
  upload(transfer: Transfer): Promise<{ status: number; body: string }>;
  /** The file's folder must exist. An error page is saved too, and a failed download may leave part of the file. */
  download(download: Download): Promise<{ status: number; header(name: string): string | undefined }>;
  /**
   * Leaves a download to the system, which continues it after the app has ended. Returns the address of the finished
   * file, for `fileViewer`. Only Android can do this.
   */
  downloadBySystem(download: SystemDownload): Promise<string>;
};
