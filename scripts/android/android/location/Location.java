package android.location;

import android.os.Parcelable;

public class Location implements Parcelable {
  public native double getLatitude();
  public native double getLongitude();
  public native long getTime();
  public native long getElapsedRealtimeNanos();
  public native boolean hasAccuracy();
  public native float getAccuracy();
  public native boolean hasAltitude();
  public native double getAltitude();
  public native boolean hasVerticalAccuracy();
  public native float getVerticalAccuracyMeters();
  public native boolean hasBearing();
  public native float getBearing();
  public native boolean hasSpeed();
  public native float getSpeed();
}
