package app.duriv.wechat

import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager
import com.tencent.mm.opensdk.modelbase.BaseReq
import com.tencent.mm.opensdk.modelbase.BaseResp
import com.tencent.mm.opensdk.modelmsg.SendAuth
import com.tencent.mm.opensdk.openapi.IWXAPI
import com.tencent.mm.opensdk.openapi.IWXAPIEventHandler
import com.tencent.mm.opensdk.openapi.WXAPIFactory
import expo.modules.kotlin.Promise

private const val APP_ID = "app.duriv.wechat.APP_ID"

/** Grants access to the user's WeChat profile and nothing else. */
private const val SCOPE = "snsapi_userinfo"

/** Sends the request to WeChat and receives the answer from `WeChatReturnActivity`. Runs on the main thread. */
internal object WeChat : IWXAPIEventHandler {
  private var api: IWXAPI? = null
  private var asking: Promise? = null

  fun isConfigured(context: Context) = appId(context) != null

  @Synchronized
  fun api(context: Context): IWXAPI? {
    val id = appId(context) ?: return null
    return api ?: WXAPIFactory.createWXAPI(context.applicationContext, id, true).also {
      it.registerApp(id)
      api = it
    }
  }

  fun authorize(context: Context, state: String, promise: Promise) {
    val api = api(context) ?: return promise.fail("NOT_CONFIGURED", "This build has no id at WeChat")
    if (!api.isWXAppInstalled) return promise.fail("NOT_INSTALLED", "There is no WeChat")
    // The user has returned from an earlier request without an answer.
    asking?.fail("CANCELLED", "Asked again")
    asking = promise
    val request = SendAuth.Req().also {
      it.scope = SCOPE
      it.state = state
    }
    if (!api.sendReq(request)) answer { fail("FAILED", "WeChat did not open") }
  }

  fun receive(context: Context, intent: Intent) {
    api(context)?.handleIntent(intent, this)
  }

  override fun onReq(request: BaseReq) {}

  override fun onResp(response: BaseResp) {
    if (response !is SendAuth.Resp) return
    answer {
      when (response.errCode) {
        BaseResp.ErrCode.ERR_OK -> resolve(mapOf("code" to response.code, "state" to response.state))
        BaseResp.ErrCode.ERR_USER_CANCEL -> fail("CANCELLED", "The user went back")
        BaseResp.ErrCode.ERR_AUTH_DENIED -> fail("DENIED", "The user refused")
        else -> fail("FAILED", response.errStr ?: "WeChat failed with ${response.errCode}")
      }
    }
  }

  private fun answer(give: Promise.() -> Unit) {
    val promise = asking ?: return
    asking = null
    promise.give()
  }

  private fun Promise.fail(reason: String, message: String) = reject("ERR_WECHAT_$reason", message, null)

  @Suppress("DEPRECATION")
  private fun appId(context: Context): String? {
    val app = context.packageManager.getApplicationInfo(context.packageName, PackageManager.GET_META_DATA)
    return app.metaData?.getString(APP_ID)?.takeIf { it.isNotBlank() }
  }
}
