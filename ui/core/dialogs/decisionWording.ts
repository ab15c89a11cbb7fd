import { readFilledText } from '../language/filledTexts.ts'
import { toSourceText, translate } from '../language/translate.ts'

/** The label of the primary button, taken from what the question asks. */
export function pickDecisionVerb(message: string): string {
  const wording = readWording(message)
  if (wording.includes('숨길까요')) return translate('숨기기')
  if (wording.includes('취소할까요')) return translate('취소하기')
  if (wording.includes('삭제할까요')) return translate('삭제')
  if (wording.includes('내보낼까요')) return translate('내보내기')
  if (wording.includes('지울까요')) return translate('지우기')
  if (wording.includes('나갈까요')) return translate('나가기')
  if (wording.includes('닫을까요')) return translate('닫기')
  if (wording.includes('이동할까요')) return translate('이동')
  if (wording.includes('배포할까요')) return translate('배포')
  if (wording.includes('저장할까요')) return translate('저장')
  if (wording.includes('승인')) return translate('승인')
  return translate('확인')
}

export function isDestructiveQuestion(message: string): boolean {
  return /삭제|내보낼|지울까요/.test(readWording(message))
}

/** The Korean wording without the names filled in: a document called "회원 삭제" deletes nothing. */
function readWording(text: string): string {
  const filled = readFilledText(text.trim(), 'ko') ?? readFilledText(text.trim(), 'en')
  const lines = text.trim().split('\n')
  // A placeholder may have swallowed the lines of other texts.
  if (filled?.source.split('\n').length === lines.length) return filled.source
  const isOneEntry = toSourceText(text.trim()) !== lines.map(toSourceText).join('\n')
  if (lines.length > 1 && !isOneEntry) {
    const sentences = lines.filter((line) => !line.startsWith('- '))
    return sentences.map(readWording).join('\n')
  }
  // Nobody knows any more how this one was filled, but names stand in quotes.
  return toSourceText(text).replace(/".*"/, '')
}
