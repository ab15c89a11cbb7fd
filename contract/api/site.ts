export interface ContactInquiryBody {
  readonly inquiryType: 'ENTERPRISE' | 'BILLING_ADD_ON'
  readonly companyName: string
  readonly contactName: string
  readonly email: string
  readonly phone: string
  readonly teamSize: string
  readonly message: string
}

export interface ContactInquiryAnswer {
  readonly delivered: boolean
  readonly message: string
}

export interface HomepageVisitBody {
  readonly path: string
  readonly queryString: string
  readonly referrer: string
  readonly pageTitle: string
  readonly utmSource: string
  readonly utmMedium: string
  readonly utmCampaign: string
  readonly utmContent: string
  readonly utmTerm: string
  readonly browserLanguage: string
  readonly timezone: string
  readonly screenWidth: number | null
  readonly screenHeight: number | null
  readonly viewportWidth: number | null
  readonly viewportHeight: number | null
}

export interface ContactCalls {
  'POST /api/contact-inquiries': {
    for: 'ANYONE'
    body: ContactInquiryBody
    answer: ContactInquiryAnswer
  }
  'POST /api/homepage-visits': {
    for: 'ANYONE'
    body: HomepageVisitBody
  }
}
