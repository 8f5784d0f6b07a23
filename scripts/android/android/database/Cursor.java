package android.database;

import java.io.Closeable;

public interface Cursor extends Closeable {
  boolean moveToFirst();
  int getColumnIndexOrThrow(String name);
  int getInt(int column);
  void close();
}
