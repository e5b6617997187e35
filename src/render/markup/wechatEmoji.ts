import { parseNamedSigns } from './namedSigns';

/** WeChat sends stickers as their Chinese names in square brackets. */
const STICKERS = `
  微笑 🙂 撇嘴 😖 色 😍 发呆 😳 得意 😎 流泪 😢 害羞 ☺️ 闭嘴 🤐 睡 😴 大哭 😭
  尴尬 😬 发怒 😡 调皮 😜 呲牙 😁 惊讶 😲 难过 🙁 囧 😖 抓狂 😫 吐 🤮 偷笑 🤭
  愉快 😊 白眼 🙄 傲慢 😤 困 😪 惊恐 😱 流汗 😓 憨笑 😄 悠闲 😏 奋斗 💪 咒骂 🤬
  疑问 ❓ 嘘 🤫 晕 😵 衰 😩 骷髅 💀 敲打 🤕 再见 👋 擦汗 😅 鼓掌 👏 坏笑 😏
  哈欠 🥱 鄙视 😒 委屈 🥺 快哭了 😢 阴险 😏 亲亲 😘 吓 😨 可怜 🥺 生病 😷 脸红 😊
  破涕为笑 🥲 恐惧 😱 失望 😞 无语 😑 嘿哈 😀 捂脸 🤦 奸笑 😏 机智 🤓 皱眉 😟 耶 ✌️
  吃瓜 🍉 加油 💪 汗 😓 天啊 😱 哇 😮 旺柴 🐶 嘴唇 💋 爱心 ❤️ 心 ❤️ 心碎 💔
  玫瑰 🌹 凋谢 🥀 飞吻 😘 拥抱 🤗 抱抱 🤗 强 👍 弱 👎 握手 🤝 胜利 ✌️ 抱拳 🙏
  拳头 👊 OK 👌 合十 🙏 爱你 🤟 蛋糕 🎂 啤酒 🍺 咖啡 ☕ 西瓜 🍉 月亮 🌙 太阳 ☀️
  礼物 🎁 足球 ⚽ 便便 💩 猪头 🐷 菜刀 🔪 炸弹 💣 闪电 ⚡ 发抖 🥶 跳跳 💃 怄火 😡
  转圈 🌀 挥手 👋 激动 🤩 街舞 🕺 献吻 😚 大笑 😂 鬼脸 😝 庆祝 🎉 礼炮 🎉 大兵 🫡
`;

const emoji = parseNamedSigns(STICKERS);

export const replaceWechatEmoji = (text: string): string =>
  text.includes('[')
    ? text.replace(/\[([^[\]]{1,6})\]/g, (code, name: string) => emoji.get(name) ?? code)
    : text;

/** "[微笑]", but not the text of a link such as "[微笑](https://…)". */
const STICKER_CODE = /\[([\u4e00-\u9fff]{1,4})\](?!\(|\[(?:\d|[a-z]))/gi;

/** Removes stickers only: "[姓名]" in a letter and the text of links stay. */
export const stripWechatEmojiCodes = (text: string): string =>
  text.includes('[')
    ? text.replace(STICKER_CODE, (code, name: string) => (emoji.has(name) ? '' : code))
    : text;
