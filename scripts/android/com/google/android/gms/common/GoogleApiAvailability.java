package com.google.android.gms.common;

import android.content.Context;

public class GoogleApiAvailability {
  public static native GoogleApiAvailability getInstance();
  public native int isGooglePlayServicesAvailable(Context context);
}
