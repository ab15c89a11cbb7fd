import { readBuildSetting } from './buildSettings.ts'

/** The operator's business record: each deployment has its own. */
export const BUSINESS_INFO = {
  companyName: readBuildSetting('BUSINESS_COMPANY_NAME'),
  representativeName: readBuildSetting('BUSINESS_REPRESENTATIVE_NAME'),
  businessRegistrationNumber: readBuildSetting('BUSINESS_REGISTRATION_NUMBER'),
  customerEmail: readBuildSetting('BUSINESS_CUSTOMER_EMAIL'),
}

/** Where the national business register shows the operator; empty without the register's address. */
export const BUSINESS_REGISTER_LOOKUP_URL = registerLookupUrl(
  readBuildSetting('BUSINESS_REGISTER_URL'),
  BUSINESS_INFO.businessRegistrationNumber,
)

export function registerLookupUrl(registerUrl: string, registrationNumber: string): string {
  if (!URL.canParse(registerUrl)) return ''
  const url = new URL('/bizCommPop.do', registerUrl)
  url.searchParams.set('wrkr_no', registrationNumber.replace(/\D/g, ''))
  return url.href
}
