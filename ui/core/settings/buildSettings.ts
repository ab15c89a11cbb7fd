/** The settings that `vite.config.ts` takes into the bundle from the environment and the `.env` files. */
export type BuildSettingName =
  | 'API_BASE_URL'
  | 'APP_BASE_URL'
  | 'QUORVANE_CONTACT_URL'
  | 'QUORVANE_DESKTOP_WINDOWS_DOWNLOAD_URL'
  | 'QUORVANE_DESKTOP_MAC_DOWNLOAD_URL'
  | 'QUORVANE_DESKTOP_DOWNLOAD_URL'
  | 'ASSET_BASE'
  | 'SUPABASE_URL'
  | 'SUPABASE_PUBLISHABLE_KEY'
  | 'BUSINESS_COMPANY_NAME'
  | 'BUSINESS_REPRESENTATIVE_NAME'
  | 'BUSINESS_REGISTRATION_NUMBER'
  | 'BUSINESS_CUSTOMER_EMAIL'
  | 'BUSINESS_REGISTER_URL'
  | 'GOOGLE_SITE_VERIFICATION'
  | 'NAVER_SITE_VERIFICATION'

type TextSettings = { readonly [Name in BuildSettingName]?: string }

declare global {
  // Adds the names to those of Vite (BASE_URL, MODE, DEV, PROD, SSR).
  interface ImportMetaEnv extends TextSettings {
    readonly APP_VERSION?: string
  }
}

/** The setting without surrounding white space; empty when it was not given. */
export function readBuildSetting(name: BuildSettingName): string {
  return import.meta.env[name]?.trim() ?? ''
}

/** The version of the package that the bundle was built from. */
export const APP_VERSION = import.meta.env.APP_VERSION ?? ''
