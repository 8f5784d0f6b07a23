package android.os;

import java.util.ArrayList;

public final class Bundle implements Parcelable {
  public static final Bundle EMPTY = new Bundle();
  public native void putInt(String key, int value);
  public native void putDouble(String key, double value);
  public native void putString(String key, String value);
  public native void putBundle(String key, Bundle value);
  public native void putParcelableArrayList(String key, ArrayList<? extends Parcelable> value);
}
