import { useMemo, useRef, useState } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useRemoval } from '../../core/dialogs/useRemoval.ts'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { appendXmlRoot } from '../../model/xml/edit.ts'
import { createXmlElement, type XmlNode } from '../../model/xml/xmlNode.ts'
import type { Change } from '../editing.ts'
import { ROW_CONTROLS, tabThroughRow } from '../fieldTable/rowControls.ts'
import { XmlNodeList } from './XmlNodeEditor.tsx'
import { createXmlEditing } from './xmlEditing.ts'
import './XmlStructureEditor.css'
import '../pane/subheading.css'

interface XmlStructureEditorProps {
  readonly nodes: readonly XmlNode[]
  readonly change: Change<readonly XmlNode[]>
  readonly emptyLabel?: string
  /** The name of the first element. */
  readonly rootName?: string
}

/** Edits one XML body as a tree of rows. */
export function XmlStructureEditor({
  nodes,
  change,
  emptyLabel,
  rootName = 'root',
}: XmlStructureEditorProps) {
  useAppLanguage()
  const [advancedMode, setAdvancedMode] = useState(false)
  const frame = useRef<HTMLDivElement>(null)
  const { ref } = useRovingFocus({ items: ROW_CONTROLS })
  const oneStop = { ref, onKeyDown: tabThroughRow }
  const remove = useRemoval()
  const editing = useMemo(() => createXmlEditing(change, frame, remove), [change, remove])

  function addRoot() {
    const root = createXmlElement(rootName)
    editing.add(root.id, (roots) => appendXmlRoot(roots, root))
  }

  return (
    <div ref={frame}>
      <div className="spec-xml-head">
        <div>
          <strong className="docs-subheading">{translate('XML 구조 편집기')}</strong>
          <p>
            {translate(
              '기본은 JSON처럼 태그 구조만 간단히 작성하고, 속성·네임스페이스·CDATA·순서 제어가 필요할 때만 고급 모드를 열 수 있습니다.',
            )}
          </p>
        </div>
        <Button aria-pressed={advancedMode} onClick={() => setAdvancedMode(!advancedMode)}>
          {advancedMode ? translate('고급 모드 켬') : translate('고급 모드')}
        </Button>
      </div>
      {nodes.length === 0 ? (
        <EmptyState
          title={emptyLabel ?? translate('등록된 XML 구조가 없습니다.')}
          action={
            <Button data-xml-focus="" onClick={addRoot}>
              {translate('루트 요소 만들기')}
            </Button>
          }
        />
      ) : (
        <div {...oneStop} className={joinClassNames('spec-xml', advancedMode && 'is-advanced')}>
          <XmlNodeList
            nodes={nodes}
            depth={0}
            isInBranch={false}
            advancedMode={advancedMode}
            editing={editing}
          />
        </div>
      )}
    </div>
  )
}
