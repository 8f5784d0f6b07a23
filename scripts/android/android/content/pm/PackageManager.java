package android.content.pm;

import android.content.Intent;

public abstract class PackageManager {
  public native Intent getLaunchIntentForPackage(String name);
}
