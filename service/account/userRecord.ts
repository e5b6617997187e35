import type { Account } from './state';

export const userRecord = (account: Account) => ({
  id: account.id,
  name: account.name,
  avatar: account.avatar,
  email: account.email,
  phone: account.phone,
  username: account.username,
  account_id: account.username,
  has_password: account.password !== null,
  // This older record doesn't know sign-in with WeChat: only the account page lists it.
  social_providers: account.socialProviders.filter((one) => one !== 'wechat'),
  profile_completed: account.profileCompleted,
  global_site: account.preferences.globalSite,
  preferred_model: account.preferences.model,
  preferred_reasoning_effort: account.preferences.effort,
});
