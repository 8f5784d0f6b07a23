package app.orvane.systemfiles

import android.app.DownloadManager
import android.content.Context
import android.content.Intent
import android.net.Uri
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.io.IOException
import java.security.MessageDigest

/** Downloads by the system itself, files that other apps can open or find, and checksums. */
class SystemFilesModule : Module() {
  private val context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()
  private val manager
    get() = context.getSystemService(Context.DOWNLOAD_SERVICE) as DownloadManager

  override fun definition() = ModuleDefinition {
    Name("SystemFilesModule")

    AsyncFunction("startDownload") { url: String, path: String, contentType: String, title: String, headers: Map<String, String> ->
      start(url, path, contentType, title, headers)
    }
    AsyncFunction("getDownload") { id: Long -> describe(id) }
    AsyncFunction("removeDownload") { id: Long -> manager.remove(id) }

    AsyncFunction("open") { uri: String, contentType: String ->
      val flags = Intent.FLAG_ACTIVITY_NEW_TASK or Intent.FLAG_GRANT_READ_URI_PERMISSION
      context.startActivity(Intent(Intent.ACTION_VIEW).setDataAndType(Uri.parse(uri), contentType).addFlags(flags))
    }

    AsyncFunction("makeFolder") { path: String ->
      if (!File(path).mkdirs() && !File(path).isDirectory) throw IOException("The folder $path could not be made")
    }
    AsyncFunction("writeText") { path: String, text: String -> File(path).writeText(text) }
    AsyncFunction("remove") { path: String ->
      if (!File(path).deleteRecursively()) throw IOException("$path could not be removed")
    }

    // Not on the thread that all modules share, where a large file would delay the writing of the app's state.
    AsyncFunction("sha512") { path: String -> sha512(File(path)) }.runOnQueue(appContext.backgroundCoroutineScope)
  }

  private fun sha512(file: File): String {
    val digest = MessageDigest.getInstance("SHA-512")
    file.forEachBlock(64 * 1024) { block, length -> digest.update(block, 0, length) }
    return digest.digest().joinToString("") { "%02x".format(it) }
  }

  @Suppress("DEPRECATION") // newer systems scan the folder by themselves
  private fun start(url: String, path: String, contentType: String, title: String, headers: Map<String, String>): Long {
    val request =
      DownloadManager.Request(Uri.parse(url))
        .setDestinationUri(Uri.fromFile(File(path)))
        .setMimeType(contentType)
        .setTitle(title)
        .setDescription(title)
        .setNotificationVisibility(DownloadManager.Request.VISIBILITY_VISIBLE_NOTIFY_COMPLETED)
    request.allowScanningByMediaScanner()
    for ((name, value) in headers) request.addRequestHeader(name, value)
    return manager.enqueue(request)
  }

  /** The state of a download, with `uri` when it is done or `reason` when it has failed. */
  private fun describe(id: Long): Map<String, Any?> =
    manager.query(DownloadManager.Query().setFilterById(id)).use { row ->
      val read = { column: String -> row.getInt(row.getColumnIndexOrThrow(column)) }
      val status = if (row.moveToFirst()) read(DownloadManager.COLUMN_STATUS) else null
      when (status) {
        null -> mapOf("status" to "failed", "reason" to 0)
        DownloadManager.STATUS_FAILED -> mapOf("status" to "failed", "reason" to read(DownloadManager.COLUMN_REASON))
        DownloadManager.STATUS_SUCCESSFUL ->
          mapOf("status" to "done", "uri" to manager.getUriForDownloadedFile(id).toString())
        else -> mapOf("status" to "running")
      }
    }
}
