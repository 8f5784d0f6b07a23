package app.orvane.storagepermission

import android.content.ActivityNotFoundException
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.os.Environment
import android.provider.Settings
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Access to the files of all apps, and the folders that lie outside the app's own storage. */
class StoragePermissionModule : Module() {
  private val context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  @Suppress("DEPRECATION") // the shared root has no newer name
  override fun definition() = ModuleDefinition {
    Name("StoragePermissionModule")

    Constant("sharedStorageFolder") { Environment.getExternalStorageDirectory().path }
    Constant("downloadFolder") {
      Environment.getExternalStoragePublicDirectory(Environment.DIRECTORY_DOWNLOADS).path
    }
    Constant("externalAppFolder") { context.getExternalFilesDir(null)?.path ?: "" }

    AsyncFunction("isExternalStorageManager") {
      Build.VERSION.SDK_INT >= Build.VERSION_CODES.R && Environment.isExternalStorageManager()
    }

    AsyncFunction("openManageStorageSettings") {
      try {
        open(Intent(Settings.ACTION_MANAGE_APP_ALL_FILES_ACCESS_PERMISSION, Uri.parse("package:${context.packageName}")))
      } catch (_: ActivityNotFoundException) {
        // Some manufacturers leave out the app's own page and only have the list of all apps.
        open(Intent(Settings.ACTION_MANAGE_ALL_FILES_ACCESS_PERMISSION))
      }
      true
    }
  }

  private fun open(page: Intent) = context.startActivity(page.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
}
