import { FileText, Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { MethodBadge } from '../../display/MethodBadge.tsx'
import { NavigationPane } from '../../layout/NavigationPane.tsx'
import { ResizeHandle } from '../../layout/ResizeHandle.tsx'
import { Button } from '../Button.tsx'
import { SearchField } from '../SearchField.tsx'
import { cardClassName } from '../SectionCard.tsx'
import { Tree, TreeRow } from '../Tree.tsx'

const DOCUMENTS = [
  ['POST', '주문 생성'],
  ['GET', '주문 상세 조회'],
  ['PATCH', '배송지 변경'],
] as const

export function PaneExample() {
  const [search, setSearch] = useState('')
  const [current, setCurrent] = useState('주문 생성')
  const found = DOCUMENTS.filter(([, title]) => title.includes(search))
  return (
    <div className={cardClassName('sheet-workbench')}>
      <NavigationPane
        title="API 문서"
        icon={FileText}
        preferenceKey="quorvane-sheet-navigation"
        search={
          <SearchField
            label="검색"
            placeholder="문서명·본문 검색"
            value={search}
            onChange={setSearch}
          />
        }
        status={search && `검색 결과 ${found.length}건`}
        actions={<Button icon={Plus}>새로 만들기</Button>}
      >
        <Tree label="문서" shownCount={found.length}>
          {found.map(([method, title]) => (
            <TreeRow
              key={title}
              title={title}
              depth={0}
              indent={8}
              lead={<MethodBadge size="row" method={method} />}
              isCurrent={current === title}
              onSelect={() => setCurrent(title)}
            />
          ))}
        </Tree>
      </NavigationPane>
      <Split />
    </div>
  )
}

function Split() {
  const area = useRef<HTMLDivElement>(null)
  const [percent, setPercent] = useState(32)
  const percentAt = (y: number) => {
    const box = area.current?.getBoundingClientRect()
    return box ? ((y - box.top) / box.height) * 100 : percent
  }
  return (
    <div ref={area} className="sheet-split">
      <p style={{ height: `${percent}%` }}>요청</p>
      <ResizeHandle
        resizes="height"
        label="요청과 응답 영역 크기 조절"
        title="드래그해서 요청/응답 영역 크기 조절, 더블클릭으로 초기화"
        value={percent}
        bounds={{ min: 18, max: 72 }}
        step={2}
        resetKey="Home"
        valueAt={percentAt}
        onDrag={(dragged) => dragged !== null && setPercent(dragged)}
        onChange={setPercent}
        onReset={() => setPercent(32)}
      />
      <p>응답</p>
    </div>
  )
}
