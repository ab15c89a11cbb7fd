import { translate } from '../../core/language/translate.ts'
import type { ErrorResponseEditRow } from '../rows.ts'
import { parseXmlNodes } from '../xml/parse.ts'
import { printXmlNodes } from '../xml/print.ts'
import type { XmlNode } from '../xml/xmlNode.ts'
import type { PageStatus } from './pageStatus.ts'
import {
  changeErrorCard,
  findErrorCard,
  type SampleImportTarget,
  useSampleImport,
} from './useSampleImport.ts'

interface XmlSamplePage extends PageStatus {
  readonly requestXmlNodes: readonly XmlNode[]
  readonly responseXmlNodes: readonly XmlNode[]
  readonly errorResponses: readonly ErrorResponseEditRow[]
  readonly setRequestXmlNodes: (nodes: readonly XmlNode[]) => void
  readonly setResponseXmlNodes: (nodes: readonly XmlNode[]) => void
  readonly setErrorResponses: (cards: readonly ErrorResponseEditRow[]) => void
}

/** Makes the XML tree of a body from a pasted XML sample. */
export function useXmlSampleImport(page: XmlSamplePage) {
  const { dialog, open } = useSampleImport(page, {
    labelOf: (target) => xmlPasteTargetLabel(target, page.errorResponses),
    currentText: (target) => printXmlNodes(nodesOf(page, target)).pretty,
    replaceBody: (target, text) => {
      if (!text) throw new Error(translate('XML 본문을 입력해 주세요.'))
      const nodes = parseXmlNodes(text)
      if (nodes.length === 0) throw new Error(translate('루트 요소가 있는 XML을 입력해 주세요.'))
      setNodes(page, target, nodes)
      return {
        documentText: translate(
          '{0} 구조를 XML에서 불러왔습니다. 필요한 설명과 필수 여부만 이어서 정리해보세요.',
          { 0: xmlPasteTargetLabel(target, page.errorResponses) },
        ),
        navigationText: translate('XML 본문을 문서 트리 구조로 불러왔습니다.'),
      }
    },
    failedText: () => translate('XML을 해석하지 못했습니다.'),
  })
  return { dialog, handleOpenXmlImport: open }
}

function nodesOf(page: XmlSamplePage, target: SampleImportTarget): readonly XmlNode[] {
  switch (target.type) {
    case 'request':
      return page.requestXmlNodes
    case 'response':
      return page.responseXmlNodes
    case 'errorResponse':
      return findErrorCard(page.errorResponses, target)?.xmlNodes ?? []
  }
}

function setNodes(
  page: XmlSamplePage,
  target: SampleImportTarget,
  xmlNodes: readonly XmlNode[],
): void {
  switch (target.type) {
    case 'request':
      page.setRequestXmlNodes(xmlNodes)
      break
    case 'response':
      page.setResponseXmlNodes(xmlNodes)
      break
    case 'errorResponse': {
      const change = { xmlNodes, bodyRaw: printXmlNodes(xmlNodes).pretty }
      page.setErrorResponses(changeErrorCard(page.errorResponses, target.cardId, change))
      break
    }
  }
}

function xmlPasteTargetLabel(
  target: SampleImportTarget,
  cards: readonly ErrorResponseEditRow[],
): string {
  switch (target.type) {
    case 'request':
      return translate('요청 XML')
    case 'response':
      return translate('응답 XML')
    case 'errorResponse': {
      const code = findErrorCard(cards, target)?.statusCode.trim()
      return code ? translate('오류 응답 XML ({0})', { 0: code }) : translate('오류 응답 XML')
    }
  }
}
