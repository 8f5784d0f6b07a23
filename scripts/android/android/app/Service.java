package android.app;

import android.content.Context;
import android.content.Intent;
import android.content.pm.ApplicationInfo;
import android.content.res.Resources;
import android.os.IBinder;

public abstract class Service extends Context {
  public static final int START_NOT_STICKY = 2;
  public native IBinder onBind(Intent intent);
  public native int onStartCommand(Intent intent, int flags, int startId);
  public native void onDestroy();
  public final native void startForeground(int id, Notification notification);
  public final native void stopSelf();
  public final native void stopSelf(int startId);
  public native Resources getResources();
  public native ApplicationInfo getApplicationInfo();
}
