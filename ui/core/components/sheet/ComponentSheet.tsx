import {
  Bell,
  Download,
  Ellipsis,
  FileText,
  Folder,
  FolderOpen,
  Link2,
  Plus,
  SlidersHorizontal,
  Trash2,
  Users,
} from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { Dialog } from '../../dialogs/Dialog.tsx'
import { DialogPortal } from '../../dialogs/DialogPortal.tsx'
import { confirmAction, promptForText } from '../../dialogs/decisionQueue.ts'
import { MenuList } from '../../dialogs/MenuList.tsx'
import { Popover } from '../../dialogs/Popover.tsx'
import { PopupActionMenu } from '../../dialogs/PopupActionMenu.tsx'
import { MethodBadge } from '../../display/MethodBadge.tsx'
import { NumberedCodeLines } from '../../display/NumberedCodeLines.tsx'
import { Avatar } from '../Avatar.tsx'
import { Badge } from '../Badge.tsx'
import { Banner } from '../Banner.tsx'
import { Button } from '../Button.tsx'
import { Checkbox, Switch } from '../Checkbox.tsx'
import { ChoiceCard } from '../ChoiceCard.tsx'
import { CodeBlock } from '../CodeBlock.tsx'
import { CopyButton } from '../CopyButton.tsx'
import { Count } from '../Count.tsx'
import { EmptyState } from '../EmptyState.tsx'
import { ErrorBoundary } from '../ErrorBoundary.tsx'
import { ErrorPanel } from '../ErrorPanel.tsx'
import { Form } from '../Form.tsx'
import { IconButton } from '../IconButton.tsx'
import { Pager } from '../Pager.tsx'
import { Progress } from '../Progress.tsx'
import { RowFact, RowName } from '../rowTexts.tsx'
import { SearchField } from '../SearchField.tsx'
import { cardClassName, SectionCard } from '../SectionCard.tsx'
import { SectionTitle } from '../SectionTitle.tsx'
import { FilterChips, SegmentedControl } from '../SegmentedControl.tsx'
import { SelectField } from '../SelectField.tsx'
import { Skeleton } from '../Skeleton.tsx'
import { StatusLine } from '../StatusLine.tsx'
import { Table } from '../Table.tsx'
import { Tabs } from '../Tabs.tsx'
import { TextField } from '../TextField.tsx'
import { Toast } from '../Toast.tsx'
import { Tree, TreeBranch, TreeRow } from '../Tree.tsx'
import { PaneExample } from './PaneExample.tsx'

const METHODS = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE']

const nothing = () => {}

/** Every shared component in its states, for developers: `npm run dev`, /core/components/sheet/. */
export function ComponentSheet() {
  return (
    <main className="sheet app-shell">
      <Buttons />
      <Fields />
      <Choices />
      <Badges />
      <Notices />
      <Overlays />
      <Section title="빈 화면">
        <div className={cardClassName()}>
          <EmptyState
            icon={FolderOpen}
            title="카테고리가 없습니다."
            action={
              <Button kind="primary" size="md">
                카테고리 만들기
              </Button>
            }
          >
            첫 카테고리를 만들면 문서를 추가하고 이 영역에서 바로 상세를 열 수 있습니다.
          </EmptyState>
        </div>
      </Section>
      <Section title="불러오는 중 · 진행">
        <div className={cardClassName('sheet-loading')}>
          <Skeleton label="불러오는 중" />
        </div>
        <Progress label="가져오기" percent={62} />
      </Section>
      <Code />
      <Tables />
      <TreeExample />
      <More />
      <Section title="탐색 창 · 크기 조절">
        <PaneExample />
      </Section>
    </main>
  )
}

function Section({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  return (
    <section className="sheet-section">
      <h2>{title}</h2>
      {children}
    </section>
  )
}

function Row({ children }: { readonly children: ReactNode }) {
  return <div className="sheet-row">{children}</div>
}

function Buttons() {
  return (
    <Section title="버튼 · 28 · 32 · 40">
      <Row>
        <Button kind="primary">수정 시작</Button>
        <Button>버전 보기</Button>
        <Button kind="ghost">테스트 콘솔</Button>
        <Button
          kind="danger"
          onClick={() => void confirmAction('"김도윤" 멤버를 워크스페이스에서 내보낼까요?')}
        >
          삭제
        </Button>
        <Button disabled title="저장한 뒤에 할 수 있습니다.">
          먼저 저장
        </Button>
      </Row>
      <Row>
        <Button kind="primary" size="md" busy busyText="저장 중...">
          저장
        </Button>
        <Button size="md" onClick={() => void promptForText('새 이름', '주문 생성')}>
          취소
        </Button>
        <IconButton icon={Ellipsis} label="더보기" />
        <IconButton icon={Trash2} label="삭제" aria-pressed="true" />
      </Row>
      <Row>
        <Button kind="primary" size="lg">
          로그인
        </Button>
        <Button size="lg" icon={Download}>
          PDF 다운로드
        </Button>
      </Row>
    </Section>
  )
}

function Fields() {
  const [email, setEmail] = useState('jihoon.oh@partner.example')
  const [name, setName] = useState('')
  const [role, setRole] = useState('worker')
  const [isUsed, setUsed] = useState(true)
  const [isRequired, setRequired] = useState(false)
  return (
    <Section title="입력">
      <TextField label="초대 이메일" value={email} onChange={setEmail} />
      <TextField
        label="이름"
        labelAction={
          <Button kind="ghost" onClick={() => setName('한서윤')}>
            추천 이름 사용
          </Button>
        }
        placeholder="표시할 이름"
        error={name.trim() ? null : '이름을 입력해 주세요.'}
        value={name}
        onChange={setName}
      />
      <div className="app-field-row">
        <SelectField
          label="역할"
          hideLabel
          options={[
            { value: 'viewer', label: '뷰어' },
            { value: 'worker', label: '작업자' },
            { value: 'editor', label: '편집자 · 검토 센터와 승인 흐름까지 맡는 권한' },
          ]}
          value={role}
          onChange={setRole}
        />
        <TextField label="하위 필드" hideLabel placeholder="하위 필드" value="" disabled />
      </div>
      <Row>
        <Checkbox label="사용" checked={isUsed} onChange={setUsed} />
        <Checkbox label="필수" checked={isRequired} onChange={setRequired} />
        <Switch label="사용" hideLabel checked={isUsed} onChange={setUsed} />
        <Switch label="필수" hideLabel checked={isRequired} onChange={setRequired} />
      </Row>
      <SavedField />
    </Section>
  )
}

function SavedField() {
  const field = useRef<HTMLInputElement>(null)
  const [name, setName] = useState('파트너 API 운영팀')
  const [saved, setSaved] = useState(name)
  const [isSaving, setSaving] = useState(false)
  const save = () => {
    setSaving(true)
    setTimeout(() => {
      setSaved(name)
      setSaving(false)
    }, 800)
  }
  return (
    <Form className="app-field-row" onSubmit={save}>
      <TextField ref={field} label="워크스페이스 이름" hideLabel value={name} onChange={setName} />
      <Button
        type="submit"
        size="md"
        busy={isSaving}
        busyText="저장 중..."
        disabled={name === saved}
        nextFocus={field}
      >
        저장
      </Button>
    </Form>
  )
}

function Choices() {
  const [format, setFormat] = useState('json')
  const [tab, setTab] = useState('general')
  const [filter, setFilter] = useState('all')
  const [type, setType] = useState('api')
  return (
    <Section title="선택 · 탭 · 필터">
      <div>
        <SegmentedControl
          label="본문 형식"
          options={[
            { value: 'none', label: '없음' },
            { value: 'json', label: 'JSON' },
            { value: 'xml', label: 'XML' },
          ]}
          value={format}
          onChange={setFormat}
        />
      </div>
      <Tabs
        label="설정"
        panelId="sheet-settings"
        tabs={[
          { id: 'general', label: '일반', icon: SlidersHorizontal },
          { id: 'members', label: '멤버 및 권한', icon: Users },
          { id: 'usage', label: '사용량' },
        ]}
        active={tab}
        onChange={setTab}
      />
      <FilterChips
        label="종류"
        options={[
          { value: 'all', label: '전체 4' },
          { value: 'documents', label: '문서 3' },
          { value: 'categories', label: '카테고리 1' },
        ]}
        value={filter}
        onChange={setFilter}
      />
      <div className="sheet-choices">
        <ChoiceCard
          icon={FileText}
          eyebrow="REST"
          title="API 명세"
          description="엔드포인트 하나의 요청과 응답"
          isChosen={type === 'api'}
          onSelect={() => setType('api')}
        />
        <ChoiceCard
          icon={Link2}
          eyebrow="I/F"
          title="인터페이스 명세"
          description="두 시스템의 필드 연결"
          isChosen={type === 'interface'}
          onSelect={() => setType('interface')}
        />
      </div>
    </Section>
  )
}

function Badges() {
  return (
    <Section title="메서드 · 상태 · 출처 · 권한 배지">
      <Row>
        {[...METHODS, 'HEAD'].map((method) => (
          <MethodBadge key={method} method={method} size="detail" />
        ))}
      </Row>
      <Row>
        {METHODS.map((method) => (
          <MethodBadge key={method} method={method} />
        ))}
      </Row>
      <Row>
        <Badge tone="success">정식 문서</Badge>
        <Badge tone="warning">검토 요청</Badge>
        <Badge tone="danger">반려</Badge>
        <Badge>작업중</Badge>
        <Badge tone="accent">편집 중</Badge>
      </Row>
      <Row>
        <Badge tone="success">카테고리 공통 헤더</Badge>
        <Badge tone="accent">문서 전용 헤더</Badge>
        <Badge tone="warning">문서가 재정의</Badge>
      </Row>
      <Row>
        <Badge>뷰어</Badge>
        <Badge tone="success">작업자</Badge>
        <Badge tone="info">편집자</Badge>
        <Badge tone="accent">관리자</Badge>
        <Count value={12} />
        <Count value={3} unread />
      </Row>
    </Section>
  )
}

function Notices() {
  return (
    <Section title="상태 줄 · 배너">
      <StatusLine>워크스페이스 설정을 저장했습니다.</StatusLine>
      <StatusLine tone="success">SQL 파일 다운로드를 시작했습니다.</StatusLine>
      <StatusLine tone="error">문서를 저장하지 못했습니다. 다시 시도해 주세요.</StatusLine>
      <Banner>
        <Badge tone="accent">샘플</Badge> 공유와 초대는 비활성화됩니다.
      </Banner>
      <Banner tone="warning">실행 가능한 URL이 필요합니다.</Banner>
      <Banner tone="danger" title="최근 반려 사유">
        오류 응답 설명이 부족합니다.
      </Banner>
    </Section>
  )
}

function Overlays() {
  const [toasts, setToasts] = useState(['주문 생성 v12 배포', '배송지 변경 v3 배포'])
  return (
    <Section title="메뉴 · 알림 배너">
      <MenuList
        label="카테고리 작업"
        actions={[
          { label: '문서 추가', icon: FileText, onSelect: nothing },
          { label: '하위 카테고리 추가', icon: Folder, onSelect: nothing },
          { label: '카테고리 삭제', icon: Trash2, isDestructive: true, onSelect: nothing },
        ]}
        onSelect={nothing}
      />
      {toasts.map((title) => (
        <Toast
          key={title}
          icon={Bell}
          eyebrow="새 알림 지금"
          title={title}
          actionText="내용 확인"
          openLabel={`알림 열기: ${title}`}
          closeLabel={`알림 닫기: ${title}`}
          onOpen={nothing}
          onDismiss={() => setToasts(toasts.filter((other) => other !== title))}
        >
          최신 배포가 올라왔습니다.
        </Toast>
      ))}
    </Section>
  )
}

function Code() {
  return (
    <Section title="코드">
      <CodeBlock>{'{\n  "status": "APPROVED",\n  "amount": 48000\n}'}</CodeBlock>
    </Section>
  )
}

const FIELDS = [
  { name: 'channel', text: '주문이 들어온 경로', type: 'STRING', example: 'WEB' },
  { name: 'buyer', text: '주문자 정보', type: 'OBJECT', example: '' },
]

function Tables() {
  const [isExpanded, setExpanded] = useState(true)
  return (
    <Section title="제목 · 카드 · 표">
      <SectionTitle title="파라미터" right={<Button icon={Plus}>필드 추가</Button>} />
      <SectionCard
        title="요청 본문"
        right={<Badge>JSON</Badge>}
        expanded={isExpanded}
        onToggle={() => setExpanded(!isExpanded)}
      >
        <Table
          label="요청 본문"
          columns={[
            { key: 'name', title: '속성' },
            { key: 'text', title: '설명' },
            { key: 'type', title: '타입' },
            { key: 'example', title: '예시 값' },
          ]}
        >
          {FIELDS.map((field) => (
            <tr key={field.name}>
              <td>
                <code>{field.name}</code>
              </td>
              <td>{field.text}</td>
              <td>{field.type}</td>
              <td className={field.example ? undefined : 'is-empty'}>{field.example || '-'}</td>
            </tr>
          ))}
        </Table>
      </SectionCard>
      <Table
        label="최근 전달"
        columns={[
          { key: 'name', title: '공유 대상' },
          { key: 'state', title: '수락 상태', width: '90px' },
        ]}
      >
        <tr className="is-two-line is-action">
          <td>
            <div className="sheet-row">
              <Avatar name="새벽물류" shape="square" />
              <span>
                <RowName>새벽물류</RowName>
                <RowFact>문서 6개</RowFact>
              </span>
            </div>
          </td>
          <td>
            <Badge tone="success">수락됨</Badge>
          </td>
        </tr>
      </Table>
      <Table
        label="오류 응답"
        columns={[{ key: 'code', title: '코드' }]}
        emptyText="등록된 오류 응답이 없습니다."
      />
    </Section>
  )
}

function TreeExample() {
  const [isOpen, setOpen] = useState(true)
  const [current, setCurrent] = useState('주문 생성')
  const document = (method: string, title: string, hasUpdate = false) => (
    <TreeRow
      title={title}
      depth={1}
      indent={26}
      lead={<MethodBadge size="row" method={method} />}
      isCurrent={current === title}
      hasUpdate={hasUpdate}
      onSelect={() => setCurrent(title)}
    />
  )
  return (
    <Section title="트리">
      <Tree label="문서" shownCount={4} className="sheet-tree">
        <TreeBranch
          guideLeft={15}
          open={isOpen}
          row={
            <TreeRow
              title="주문"
              depth={0}
              indent={6}
              lead={isOpen ? <FolderOpen /> : <Folder />}
              toggle={{ isOpen, label: '카테고리 접기', onToggle: () => setOpen(!isOpen) }}
              count={11}
              actions={
                <PopupActionMenu
                  label="폴더 작업"
                  className="app-icon-button app-icon-button-xs"
                  actions={[
                    { label: '문서 추가', icon: FileText, onSelect: nothing },
                    { label: '하위 카테고리 추가', icon: Folder, onSelect: nothing },
                  ]}
                >
                  <Ellipsis />
                </PopupActionMenu>
              }
              onSelect={nothing}
            />
          }
        >
          {document('POST', '주문 생성')}
          {document('GET', '주문 상세 조회')}
          {document('PATCH', '배송지 변경', true)}
          {document('DELETE', '상품별 주문 수량을 한 번에 취소하는 요청')}
        </TreeBranch>
      </Tree>
      <div className="sheet-narrow">
        <EmptyState title="검색 결과가 없습니다">다른 검색어를 넣어 보세요.</EmptyState>
      </div>
    </Section>
  )
}

function More() {
  const [search, setSearch] = useState('주문')
  const [page, setPage] = useState(1)
  const [isDialogOpen, setDialogOpen] = useState(false)
  const [isComparisonOpen, setComparisonOpen] = useState(false)
  const [isPopoverOpen, setPopoverOpen] = useState(false)
  const popoverButton = useRef<HTMLButtonElement>(null)
  return (
    <Section title="검색 · 쪽 · 메뉴 · 대화상자">
      <SearchField label="문서명·본문 검색" value={search} onChange={setSearch} />
      <Row>
        <CopyButton value="주문 생성" />
        <PopupActionMenu
          label="새로 만들기"
          className="app-button"
          actions={[
            { label: '문서 추가', icon: FileText, onSelect: nothing },
            { label: '카테고리 추가', icon: Folder, onSelect: nothing },
          ]}
        >
          <Plus />
          새로 만들기
        </PopupActionMenu>
        <Button onClick={() => setDialogOpen(true)}>멤버 초대</Button>
        <Button onClick={() => setComparisonOpen(true)}>버전 비교</Button>
        <Button ref={popoverButton} icon={Bell} onClick={() => setPopoverOpen(!isPopoverOpen)}>
          알림
        </Button>
        <Avatar name="한서윤" />
      </Row>
      <Pager page={page} pageCount={3} onChange={setPage} />
      <ErrorPanel message="문서를 불러오지 못했습니다." onReload={nothing} />
      <ErrorBoundary>
        <Fragile />
      </ErrorBoundary>
      <NumberedCodeLines value={'{\n  "channel": "WEB"\n}'} />
      {isPopoverOpen && (
        <Popover
          anchor={popoverButton}
          label="알림"
          width={320}
          onClose={() => setPopoverOpen(false)}
        >
          <EmptyState icon={Bell} title="아직 새 공유 알림이 없습니다." />
        </Popover>
      )}
      <DialogPortal>
        <Dialog
          title="버전 비교"
          width="comparison"
          isOpen={isComparisonOpen}
          locksPage
          initialFocus="panel"
          onClose={() => setComparisonOpen(false)}
        >
          <Code />
        </Dialog>
      </DialogPortal>
      {isDialogOpen && (
        <DialogPortal>
          <InviteDialog onClose={() => setDialogOpen(false)} />
        </DialogPortal>
      )}
    </Section>
  )
}

function Fragile() {
  const [isBroken, setBroken] = useState(false)
  if (isBroken) throw new Error('Broken on purpose')
  return <Button onClick={() => setBroken(true)}>화면 오류 내기</Button>
}

function InviteDialog({ onClose }: { readonly onClose: () => void }) {
  const [email, setEmail] = useState('')
  return (
    <Dialog
      eyebrow="파트너 API 운영팀"
      title="멤버 초대"
      description="아직 가입하지 않은 멤버도 이메일로 초대할 수 있습니다."
      needsAnswer={email !== ''}
      onClose={onClose}
      onSubmit={onClose}
      footer={
        <>
          <Button size="md" onClick={onClose}>
            취소
          </Button>
          <Button size="md" kind="primary" type="submit">
            초대 보내기
          </Button>
        </>
      }
    >
      <TextField label="이메일" value={email} onChange={setEmail} />
    </Dialog>
  )
}
