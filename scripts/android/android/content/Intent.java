package android.content;

import android.net.Uri;
import android.os.Parcelable;

public class Intent {
  public static final String ACTION_VIEW = "android.intent.action.VIEW";
  public static final int FLAG_GRANT_READ_URI_PERMISSION = 1;
  public static final int FLAG_ACTIVITY_NEW_TASK = 0x10000000;
  public Intent(String action) {}
  public Intent(String action, Uri uri) {}
  public Intent(Context context, Class<?> component) {}
  public native Intent addFlags(int flags);
  public native Intent setDataAndType(Uri data, String type);
  public native Intent putExtra(String name, String value);
  public native String getStringExtra(String name);
  @Deprecated public native <T extends Parcelable> T getParcelableExtra(String name);
}
