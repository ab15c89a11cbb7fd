import { translate } from '../../../core/language/translate.ts'
import { withinSentence } from '../../../core/language/withinSentence.ts'
import { errorCardOf } from '../../../model/formBodies.ts'
import { parseXmlNodes } from '../../../model/xml/parse.ts'
import { storedXmlText } from '../../../model/xml/storedXml.ts'
import { type SampleImport, useSampleImport } from './useSampleImport.ts'

/** Makes the XML tree of a body from a pasted XML sample. */
export function useXmlSampleImport(paste: SampleImport) {
  const targetLabel = xmlPasteTargetLabel(paste)
  return useSampleImport(paste, {
    targetLabel,
    // With its descriptions, or confirming the dialog would drop them.
    textOf: ({ xmlNodes }) => storedXmlText(xmlNodes),
    read: (text) => {
      if (!text) throw new Error(translate('XML 본문을 입력해 주세요.'))
      const xmlNodes = parseXmlNodes(text)
      if (xmlNodes.length === 0) throw new Error(translate('루트 요소가 있는 XML을 입력해 주세요.'))
      return {
        body: { xmlNodes },
        doneText: translate(
          '{0} 구조를 XML에서 불러왔습니다. 필요한 설명과 필수 여부만 이어서 정리해보세요.',
          { 0: withinSentence(targetLabel) },
        ),
      }
    },
    failedText: translate('XML을 해석하지 못했습니다.'),
  })
}

function xmlPasteTargetLabel({ form, target }: SampleImport): string {
  switch (target.type) {
    case 'request':
      return translate('요청 XML')
    case 'response':
      return translate('응답 XML')
    case 'errorResponse': {
      const code = errorCardOf(form, target)?.statusCode.trim()
      return code ? translate('오류 응답 XML ({0})', { 0: code }) : translate('오류 응답 XML')
    }
  }
}
