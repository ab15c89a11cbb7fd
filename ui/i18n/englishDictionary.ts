import host from '../../host/locales/en.json'
import admin from './admin.json'
import backend from './backend.json'
import core from './core.json'
import editors from './editors.json'
import integrations from './integrations.json'
import model from './model.json'
import review from './review.json'
import root from './root.json'
import sharing from './sharing.json'
import shell from './shell.json'
import site from './site.json'
import tools from './tools.json'
import workspace from './workspace.json'

/** `count` names the placeholder whose number chooses between the two texts. */
export interface PluralValue {
  readonly one: string
  readonly other: string
  readonly count: string
}

export type DictionaryEntry = string | PluralValue

export type EnglishTexts = Readonly<Record<string, DictionaryEntry>>

/** One file for each folder whose texts it holds; `core` also holds those that several folders use. */
export const ENGLISH_TEXTS = {
  core,
  root,
  shell,
  model,
  editors,
  workspace,
  review,
  sharing,
  admin,
  tools,
  integrations,
  site,
  // The host's menu writes its items in capitals.
  host: { ...host, '창 닫기': 'Close window' },
  backend,
} satisfies Readonly<Record<string, EnglishTexts>>

/**
 * The English text of every Korean source text of the interface. It loads when a page needs English:
 * the interface reaches it through `core/language/dictionary.ts` and imports only types from here.
 *
 * Where a Korean text needs another English one in some places, these have a key of their own that
 * names the sense: "반려" is "Reject", "반려::state" is "Rejected".
 */
export const ENGLISH_DICTIONARY: ReadonlyMap<string, DictionaryEntry> = new Map(
  Object.values<EnglishTexts>(ENGLISH_TEXTS).flatMap(Object.entries<DictionaryEntry>),
)
