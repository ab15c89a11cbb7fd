import type { AppLanguage } from '../desktop.ts'

/** Paths and ids of the pages that a location can name. */

export const HOME_PATHS: Readonly<Record<AppLanguage, string>> = { ko: '/', en: '/en' }
export const DEMO_PATH = '/demo'
export const SECURITY_PAGE_PATH = '/security'
export const GIT_INTEGRATION_GUIDE_PATH = '/git-integration'
export const JSON_FORMATTER_PATH = '/tools/json-formatter'
export const SQL_FORMATTER_PATH = '/tools/sql-formatter'
export const DEVELOPER_TOOLS_WINDOW_PATH = '/tools/developer-tools'
/** The tools window notes here when it closes; other windows follow it. */
export const DEVELOPER_TOOLS_CLOSED_AT_STORAGE_KEY = 'quorvane.developerToolsWindowClosedAt'
export const DESKTOP_AUTH_CALLBACK_PATH = '/desktop-auth/callback'

/** In the order in which the pages link to each other. */
export const LEGAL_DOCUMENT_IDS = ['terms', 'privacy', 'refund'] as const
export type LegalDocumentId = (typeof LEGAL_DOCUMENT_IDS)[number]

/** Each topic page lives at "/" and its id. */
export const TOPIC_PAGE_IDS = [
  'api-document-writing',
  'api-document-sharing',
  'api-spec-management',
  'api-document-template',
  'swagger-openapi-docs',
  'api-change-history',
  'api-public-link',
] as const
export type TopicPageId = (typeof TOPIC_PAGE_IDS)[number]

/** Each guide lives at "/guides/" and its id. */
export const GUIDE_ARTICLE_IDS = [
  'ai-openapi-import',
  'api-review-and-release',
  'openapi-team-workflow',
] as const
export type GuideArticleId = (typeof GUIDE_ARTICLE_IDS)[number]
