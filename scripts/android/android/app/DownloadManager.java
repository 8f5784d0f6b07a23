package android.app;

import android.database.Cursor;
import android.net.Uri;

public class DownloadManager {
  public static final int STATUS_SUCCESSFUL = 8;
  public static final int STATUS_FAILED = 16;
  public static final String COLUMN_STATUS = "status";
  public static final String COLUMN_REASON = "reason";

  public static class Request {
    public static final int VISIBILITY_VISIBLE_NOTIFY_COMPLETED = 1;
    public Request(Uri uri) {}
    public native Request setDestinationUri(Uri uri);
    public native Request setMimeType(String type);
    public native Request setTitle(CharSequence title);
    public native Request setDescription(CharSequence description);
    public native Request setNotificationVisibility(int visibility);
    public native Request addRequestHeader(String header, String value);
    @Deprecated public native void allowScanningByMediaScanner();
  }

  public static class Query {
    public native Query setFilterById(long... ids);
  }

  public native long enqueue(Request request);
  public native int remove(long... ids);
  public native Cursor query(Query query);
  public native Uri getUriForDownloadedFile(long id);
}
