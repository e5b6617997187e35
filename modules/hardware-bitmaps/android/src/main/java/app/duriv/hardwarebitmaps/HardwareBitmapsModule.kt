package app.duriv.hardwarebitmaps

import android.graphics.Bitmap
import android.graphics.drawable.BitmapDrawable
import android.os.Build
import android.view.View
import android.view.ViewGroup
import android.widget.ImageView
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Prepares a view for a screenshot, which can't contain images that exist only in graphics memory. */
class HardwareBitmapsModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("HardwareBitmaps")

    AsyncFunction("copyHardwareBitmaps") { tag: Int ->
      copyHardwareBitmaps(appContext.findView<View>(tag))
    }.runOnQueue(Queues.MAIN)
  }

  private fun copyHardwareBitmaps(view: View?) {
    if (view is ViewGroup) for (place in 0 until view.childCount) copyHardwareBitmaps(view.getChildAt(place))
    if (view is ImageView) copyBitmap(view)
  }

  private fun copyBitmap(view: ImageView) {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return
    val bitmap = (view.drawable as? BitmapDrawable)?.bitmap ?: return
    if (bitmap.isRecycled || bitmap.config != Bitmap.Config.HARDWARE) return
    val copy = bitmap.copy(Bitmap.Config.ARGB_8888, false) ?: return
    view.setImageDrawable(BitmapDrawable(view.resources, copy))
  }
}
