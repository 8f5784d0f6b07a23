package android.location;

import android.app.PendingIntent;
import android.os.Looper;
import java.util.List;

public class LocationManager {
  public static final String GPS_PROVIDER = "gps";
  public static final String NETWORK_PROVIDER = "network";
  public static final String KEY_LOCATION_CHANGED = "location";
  public native List<String> getAllProviders();
  public native Location getLastKnownLocation(String provider);
  public native void requestLocationUpdates(
    String provider, long minTimeMs, float minDistanceM, LocationListener listener, Looper looper);
  public native void requestLocationUpdates(
    String provider, long minTimeMs, float minDistanceM, PendingIntent pendingIntent);
  public native void removeUpdates(LocationListener listener);
  public native void removeUpdates(PendingIntent pendingIntent);
}
