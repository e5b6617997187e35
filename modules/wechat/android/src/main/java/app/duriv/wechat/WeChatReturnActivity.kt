package app.duriv.wechat

import android.app.Activity
import android.content.Intent
import android.os.Bundle

/** WeChat starts this invisible activity with its answer. */
class WeChatReturnActivity : Activity() {
  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    WeChat.receive(this, intent)
    packageManager.getLaunchIntentForPackage(packageName)?.let {
      startActivity(it.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
    }
    finish()
  }
}
