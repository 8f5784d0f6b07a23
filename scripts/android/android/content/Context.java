package android.content;

import android.content.pm.PackageManager;
import java.io.File;

public abstract class Context {
  public static final String DOWNLOAD_SERVICE = "download";
  public static final String LOCATION_SERVICE = "location";
  public static final String NOTIFICATION_SERVICE = "notification";
  public native Context getApplicationContext();
  public native Object getSystemService(String name);
  public native void startActivity(Intent intent);
  public native ComponentName startForegroundService(Intent service);
  public native String getPackageName();
  public native PackageManager getPackageManager();
  public native File getExternalFilesDir(String type);
}
