import { setAppLanguage } from '../ui/core/language/languageStore.ts'
import { translate } from '../ui/core/language/translate.ts'
import { ENGLISH_DICTIONARY } from '../ui/i18n/englishDictionary.ts'
import { median } from './support/times.ts'

/** What screens translate, in equal parts; the numbers make every filled text a new one. */
const sources = [...ENGLISH_DICTIONARY.keys()]
const translations = [...ENGLISH_DICTIONARY.values()].filter((text) => typeof text === 'string')
const kinds: readonly ((number: number) => string)[] = [
  (number) => translate(sources[number % sources.length] ?? ''),
  (number) => translate(translations[number % translations.length] ?? ''),
  (number) => translate('문서 {0}개', { 0: number }),
  (number) => translate(`공유 대상 ${number}곳 중 3곳`),
  (number) => translate(`정산 내역 조회 ${number}`),
]

await setAppLanguage('en')
let number = 0
const times = Array.from({ length: 21 }, () => {
  const start = performance.now()
  for (let count = 0; count < 10_000; count += 1) {
    kinds[number % kinds.length]?.(number)
    number += 1
  }
  return performance.now() - start
})
const [first = 0, ...later] = times
console.log(
  `10,000 mixed texts into English: ${median(later).toFixed(1)} ms (the first time ${first.toFixed(1)} ms)`,
)
