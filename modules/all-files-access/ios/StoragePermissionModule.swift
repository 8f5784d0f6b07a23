import ExpoModulesCore

/// An app on iOS sees its own files only.
public class StoragePermissionModule: Module {
  public func definition() -> ModuleDefinition {
    Name("StoragePermissionModule")

    Constant("sharedStorageFolder") { "" }
    Constant("downloadFolder") { "" }
    Constant("externalAppFolder") { "" }

    AsyncFunction("isExternalStorageManager") { false }
    AsyncFunction("openManageStorageSettings") { false }
  }
}
