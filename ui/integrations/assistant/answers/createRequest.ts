import { mentions, type Words } from '../words.ts'

// No pattern has two runs of blanks side by side: a pasted text must not take quadratic time.
const TITLE_FORMS = [
  /["'‘“]([^"'’”\r\n]{1,80})["'’”]\s*(?:이?라는\s*)?(?:이름|제목)/,
  /(?:^|\s)([가-힣\w-]{1,40})이?라는\s*(?:이름|제목)/,
  /(?:이름|제목)[은을를]?\s*(?:[:：]\s*)?([가-힣\w-]{1,40}?)\s*(?:으로|로|할게|해줘|[.!?]|$)/,
]

const ANOTHER_SUBJECT = [
  /(?:일반|텍스트)\s*문서|인터페이스|카테고리|폴더/,
  /오류|에러|실패|안\s*(?:돼|되|됨|만들)|권한|누가|언제|이력|삭제|배포|검수|승인/,
  /\b(?:general|text|interface)\s+(?:document|specification)|\b(?:category|folder)/,
  /\b(?:error|fail|permission|history|delete|publish|approve)/,
]
const ANOTHER_WAY = [
  /코드|소스|\bai\s*로|ai\s*(?:분석|자동|생성)|자동\s*(?:생성|문서화)/,
  /\bgit\b|깃|저장소|브랜치|커밋|동기화|swagger|openapi|yaml|가져오기|불러오기/,
]
const BY_HAND = /직접|수동|(?:ai|코드|깃|git|swagger|openapi)\s*(?:연동\s*)?(?:말고|없이|아니라)/
const ANOTHER_WAY_IN_ENGLISH =
  /\b(?:code|source|project|git|repository|branch|commit|sync|import|openapi|swagger)\b/
const BY_HAND_IN_ENGLISH = /\b(?:manual|manually|without)\b/
const CREATING: readonly Words[] = [
  // "Add a description to the document" and "make this document shorter" are about one that exists.
  /\b(?:create|write|add|make)\s+(?:(?!(?:to|in|on|of|for|from|about|this)\s)\S+\s+){0,6}(?:document|docs|specification)/,
  /\bnew\s+api\s+(?:document|docs|specification)/,
  /(?:문서|명세)(?:를|을|좀|부터)?\s*(?:(?:새로|새롭게|하나)\s*)?(?:만들(?!어진)|(?:작성|생성|추가)(?!자|일|한|했|된|됐|\s*(?:설명|정보|질문)))/,
  /(?:새|새로운)\s*(?:api\s*)?(?:문서|명세)[를을]?\s*(?:어떻게|어디|방법|순서)/,
  /새로\s*만들기/,
]

/** Whether somebody wants to write a new API document by hand. */
export function isCreateApiDocumentRequest(message: string): boolean {
  const fragment = extractRequestedDocumentTitle(message)?.fragment
  // The words of a title say nothing about the wish.
  const text = (fragment ? message.replace(fragment, ' … ') : message).toLowerCase()
  if (mentions(text, ...ANOTHER_SUBJECT)) return false
  if (mentions(text, ...ANOTHER_WAY) && !BY_HAND.test(text)) return false
  if (ANOTHER_WAY_IN_ENGLISH.test(text) && !BY_HAND_IN_ENGLISH.test(text)) return false
  return mentions(text, ...CREATING)
}

/** Whether a message does no more than name the document of an earlier request. */
export function isTitleFollowUp(message: string): boolean {
  const hasAnotherSubject = /오류|에러|실패|삭제|배포|git|깃|코드|소스|분석/i.test(message)
  return !hasAnotherSubject && requestedDocumentTitle(message) !== ''
}

/** Without what the chat would read as markup; empty when the message names no title. */
export function requestedDocumentTitle(message: string): string {
  return extractRequestedDocumentTitle(message)?.title.replace(/[`*<>]/g, '') ?? ''
}

/** The title, and all the words that introduce it. */
function extractRequestedDocumentTitle(message: string) {
  const match = TITLE_FORMS.map((form) => form.exec(message)).find((found) => found !== null)
  return match && { title: match[1] ?? '', fragment: match[0] }
}
