import './Progress.css'

interface ProgressProps {
  readonly label: string
  /** 0 to 100. */
  readonly percent: number
}

export function Progress({ label, percent }: ProgressProps) {
  const rounded = Math.round(percent)
  return (
    <div className="app-progress">
      <div
        role="progressbar"
        aria-label={label}
        aria-valuenow={rounded}
        aria-valuemin={0}
        aria-valuemax={100}
        className="app-progress-track"
      >
        <div
          className="app-progress-bar"
          style={{ width: `${Math.min(100, Math.max(0, percent))}%` }}
        />
      </div>
      <span aria-hidden="true">{rounded}%</span>
    </div>
  )
}
