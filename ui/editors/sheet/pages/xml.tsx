// An XML body: edited, as it is stored, and read back from that text. &nodes=N: a root with N elements.
import { memo, useDeferredValue, useState } from 'react'
import { CodeBlock } from '../../../core/components/CodeBlock.tsx'
import { parseXmlNodesOrEmpty, storedXmlText } from '../../../model/xml/storedXml.ts'
import type { XmlNode } from '../../../model/xml/xmlNode.ts'
import { DocumentPane } from '../../pane/DocumentPane.tsx'
import { buildSoapRequestSample } from '../../xml/soapSamples.ts'
import { XmlNodeTable } from '../../xml/XmlNodeTable.tsx'
import { XmlStructureEditor } from '../../xml/XmlStructureEditor.tsx'
import { sheetSetting } from '../sheetSetting.ts'

/**
 * Read once, when the module loads. Null means that the address has no `nodes`, which picks the
 * SOAP sample and also shows the stored text below the editor.
 */
const count = sheetSetting('nodes')

export default function XmlPage() {
  // Passed as a function, so that the nodes are built for the first render only. `nodes=3` parses
  // a `<list>` that holds three `<item>` elements.
  const [nodes, change] = useState<readonly XmlNode[]>(() =>
    count === null
      ? buildSoapRequestSample()
      : parseXmlNodesOrEmpty(`<list>${'<item>1</item>'.repeat(Number(count))}</list>`),
  )
  // Lags behind `nodes` while typing: the editor renders with the new nodes first, and the stored
  // view follows at a lower priority.
  const settled = useDeferredValue(nodes)
  return (
    <DocumentPane strip={null} width="text">
      <XmlStructureEditor nodes={nodes} change={change} rootName="request" />
      {count === null && <Stored nodes={settled} />}
    </DocumentPane>
  )
}

/**
 * Deferring pays off only with `memo`: in the urgent render `settled` is still the old array, so
 * this component is skipped.
 */
const Stored = memo(function Stored({ nodes }: { readonly nodes: readonly XmlNode[] }) {
  // The table below is parsed from this text and not drawn from `nodes`, so it shows what is left
  // after storing and reading back.
  const text = storedXmlText(nodes)
  return (
    <>
      <XmlNodeTable nodes={parseXmlNodesOrEmpty(text)} />
      <CodeBlock>{text}</CodeBlock>
    </>
  )
})
