import { Copy } from 'lucide-react'
import { useState } from 'react'
import { copyToClipboard } from '../../ui/core/display/clipboard.ts'

export function PromptCopyBox({ prompt }: { readonly prompt: string }) {
  const [status, setStatus] = useState('')

  async function copy() {
    try {
      await copyToClipboard(prompt)
      setStatus('프롬프트를 복사했습니다.')
    } catch {
      setStatus('복사하지 못했습니다. 아래 텍스트를 선택해 직접 복사하세요.')
    }
  }

  return (
    <div className="qv-prompt">
      <div>
        <span>AI에게 요청할 프롬프트</span>
        <button
          type="button"
          className="qv-button qv-button-plain qv-button-sm"
          onClick={() => void copy()}
        >
          <Copy />
          프롬프트 복사
        </button>
      </div>
      <p role="status" aria-live="polite">
        {status}
      </p>
      {/* biome-ignore lint/a11y: a keyboard must reach the text in order to select it */}
      <pre tabIndex={0} role="group" aria-label="복사 가능한 OpenAPI 작성 프롬프트">
        <code>{prompt}</code>
      </pre>
    </div>
  )
}
