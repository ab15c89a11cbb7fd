import {
  Bell,
  Download,
  Ellipsis,
  FileText,
  Folder,
  FolderOpen,
  Link2,
  SlidersHorizontal,
  Trash2,
  Users,
} from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { confirmAction, promptForText } from '../../dialogs/decisionQueue.ts'
import { MenuList } from '../../dialogs/MenuList.tsx'
import { MethodBadge } from '../../display/MethodBadge.tsx'
import { Badge } from '../Badge.tsx'
import { Banner } from '../Banner.tsx'
import { Button } from '../Button.tsx'
import { Checkbox, Switch } from '../Checkbox.tsx'
import { ChoiceCard } from '../ChoiceCard.tsx'
import { CodeBlock } from '../CodeBlock.tsx'
import { Count } from '../Count.tsx'
import { EmptyState } from '../EmptyState.tsx'
import { IconButton } from '../IconButton.tsx'
import { Progress } from '../Progress.tsx'
import { FilterChips, SegmentedControl } from '../SegmentedControl.tsx'
import { SelectField } from '../SelectField.tsx'
import { Skeleton } from '../Skeleton.tsx'
import { StatusLine } from '../StatusLine.tsx'
import { Tabs } from '../Tabs.tsx'
import { TextField } from '../TextField.tsx'
import { Toast } from '../Toast.tsx'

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
        <div className="app-card">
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
        <div className="app-card sheet-loading">
          <Skeleton label="불러오는 중" />
        </div>
        <Progress label="가져오기" percent={62} />
      </Section>
      <Code />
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
    </Section>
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
          { id: 'members', label: '멤버 및 권한', icon: Users, count: 1 },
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
          title="API 명세"
          description="엔드포인트 하나의 요청과 응답"
          isChosen={type === 'api'}
          onSelect={() => setType('api')}
        />
        <ChoiceCard
          icon={Link2}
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
      <Banner>샘플 워크스페이스입니다. 공유와 초대는 비활성화됩니다.</Banner>
      <Banner tone="warning">실행 가능한 URL이 필요합니다.</Banner>
      <Banner tone="danger" title="최근 반려 사유">
        오류 응답 설명이 부족합니다.
      </Banner>
    </Section>
  )
}

function Overlays() {
  const [isToastShown, setToastShown] = useState(true)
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
      {isToastShown && (
        <Toast
          icon={Bell}
          eyebrow="새 알림 지금"
          title="주문 생성 v12 배포"
          actionText="내용 확인"
          openLabel="알림 열기: 주문 생성 v12 배포"
          closeLabel="알림 닫기: 주문 생성 v12 배포"
          onOpen={nothing}
          onDismiss={() => setToastShown(false)}
        >
          최신 배포가 올라왔습니다.
        </Toast>
      )}
    </Section>
  )
}

function Code() {
  return (
    <Section title="변경 비교 · 코드">
      <CodeBlock>
        {'{\n'}
        <span className="review-diff-removed">{'  "state": "DONE",\n'}</span>
        <span className="review-diff-added">{'  "status": "APPROVED",\n'}</span>
        {'}'}
      </CodeBlock>
      <CodeBlock>
        <span className="app-code-keyword">SELECT</span> order_id,{' '}
        <span className="app-code-function">count</span>(*){' '}
        <span className="app-code-keyword">FROM</span> orders{'\n'}
        <span className="app-code-keyword">WHERE</span> status ={' '}
        <span className="app-code-string">'paid'</span>{' '}
        <span className="app-code-keyword">LIMIT</span> <span className="app-code-number">20</span>;{' '}
        <span className="app-code-comment">-- 최근 주문</span>
        {'\n{ '}
        <span className="app-code-key">"amount"</span>
        <span className="app-code-punct">:</span> <span className="app-code-number">48000</span>
        {' }'}
      </CodeBlock>
    </Section>
  )
}
