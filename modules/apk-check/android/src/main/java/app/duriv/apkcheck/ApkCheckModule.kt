package app.duriv.apkcheck

import android.content.Context
import android.content.pm.PackageInfo
import android.content.pm.PackageManager
import android.content.pm.Signature
import android.net.Uri
import android.os.Build
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Reads an installation file before the system's installer sees it: that compares signers only when it replaces us. */
class ApkCheckModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("ApkCheck")

    AsyncFunction("isOwnBuild") { uri: String, build: Double ->
      val path = Uri.parse(uri).path ?: return@AsyncFunction false
      val packages = context.packageManager
      val file = packages.getPackageArchiveInfo(path, SIGNERS) ?: return@AsyncFunction false
      val installed = packages.getPackageInfo(context.packageName, SIGNERS)
      val ours = signersOf(installed)
      file.packageName == context.packageName &&
        buildOf(file) == build.toLong() &&
        ours.isNotEmpty() &&
        (signersOf(file) == ours || pastSignersOf(file).containsAll(ours))
    }
  }

  @Suppress("DEPRECATION")
  private fun buildOf(info: PackageInfo): Long =
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.P) info.longVersionCode else info.versionCode.toLong()

  @Suppress("DEPRECATION")
  private fun signersOf(info: PackageInfo): Set<Signature> {
    val signers = if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.P) info.signingInfo?.apkContentsSigners else null
    return (signers ?: info.signatures).orEmpty().toSet()
  }

  /** A key can hand over to another, which the old one has to confirm. */
  private fun pastSignersOf(info: PackageInfo): Set<Signature> {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.P) return emptySet()
    val signing = info.signingInfo ?: return emptySet()
    return if (signing.hasMultipleSigners()) emptySet() else signing.signingCertificateHistory.orEmpty().toSet()
  }

  private companion object {
    /** Android 9 reads the signers of a file only when it is asked in the old way as well. */
    @Suppress("DEPRECATION")
    val SIGNERS = PackageManager.GET_SIGNATURES or
      (if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.P) PackageManager.GET_SIGNING_CERTIFICATES else 0)
  }
}
