package android.net;

import java.io.File;

public abstract class Uri {
  public static native Uri parse(String text);
  public static native Uri fromFile(File file);
}
